import { Frequency, type Options, RRule } from 'rrule';
import { type Clock, clockOf, dayClock } from './wall-clock';
import { browserOffset, offsetsOf } from './zone-offsets';
import type { Dayjs } from '~/core/helpers/dayjs';
import { secInDay } from '~/core/helpers/seconds';
import { tryParseRRule } from '~/core/helpers/try-parse-rrule';
import type { CalendarEventFields } from '~/core/models/calendar-event-fields';
import type { CalendarEventItem } from '~/core/models/calendar-event-item';
import type { TimeZone } from '~/core/models/time-zone';

// The recurrence library counts in floating dates, whose UTC fields are a wall clock's. It is never told the zone:
// it would convert every date since the series began, and wrongly in the hours around a change of the clocks.

/** By the period's ends. A row never changes, and is asked again after each push and each step back. */
const knownDates = new WeakMap<CalendarEventItem, Map<string, { timeZones: TimeZone[]; dates: number[] }>>();

/** The starts of a series (unix seconds) in the period, and up to a day plus its length beyond either edge. */
export function getRRuleEvents(row: CalendarEventItem, timeZones: TimeZone[], periodStart: Dayjs, periodEnd: Dayjs) {
  if (!row.recurrenceRule) return [];
  const period = `${periodStart.unix()} ${periodEnd.unix()}`;
  const ofRow = knownDates.get(row) ?? new Map();
  const known = ofRow.get(period);
  if (known?.timeZones === timeZones) return known.dates;
  const dates = findDates(row, timeZones, periodStart, periodEnd);
  knownDates.set(row, ofRow.set(period, { timeZones, dates }));
  return dates;
}

function findDates(row: CalendarEventItem, timeZones: TimeZone[], periodStart: Dayjs, periodEnd: Dayjs) {
  const margin = row.endTime - row.startTime + secInDay;
  const from = periodStart.unix() - margin;
  const series = readSeries(row, timeZones, from);
  if (!series) return [];
  const starts = series.rule
    .between(toDate(from), toDate(periodEnd.unix() + margin), true)
    .map(date => series.clock.toMoment(date.getTime() / 1000));

  const endsBeforeItBegins = series.rule.origOptions.until && row.startTime >= (row.untilTime ?? 0);
  return endsBeforeItBegins && !starts.includes(row.startTime) ? [...starts, row.startTime] : starts;
}

/** The first date of a series at or after a moment (unix seconds), if there is one. */
export function getFirstDateFrom(row: CalendarEventFields, timeZones: TimeZone[], moment: number) {
  const series = readSeries(row, timeZones, moment - secInDay);
  const date = series?.rule.after(toDate(series.clock.toReading(moment)), true);
  return date ? series!.clock.toMoment(date.getTime() / 1000) : undefined;
}

/** Of a series that ends after a number of dates (unix seconds); one that lasts for centuries is cut in 2200. */
export function getLastDate(row: CalendarEventFields, timeZones: TimeZone[]) {
  const series = readSeries(row, timeZones, row.startTime);
  const date = series?.rule.before(new Date(Date.UTC(2200, 1, 1)), true);
  return date ? series!.clock.toMoment(date.getTime() / 1000) : undefined;
}

/** Its rule in floating dates, which may leave out those long before `from`, and the clock that they are read on. */
function readSeries(row: CalendarEventFields, timeZones: TimeZone[], from: number) {
  const parts = tryParseRRule(row.recurrenceRule)?.origOptions;
  if (!parts) return null;
  const clock = row.isAllDay ? dayClock : clockOf(offsetsOfSeries(row, parts.tzid, timeZones));
  const options = getRRuleOptions(withUntil(parts, row, clock), row.startTime, clock.toReading);
  return { clock, rule: new RRule({ ...options, dtstart: shortlyBefore(from, options) }, true) };
}

/** The rule's parts with a floating start in place of the written one. */
export function getRRuleOptions(
  parts: Partial<Options>,
  startSeconds: number,
  toReading = clockOf(browserOffset).toReading,
): Partial<Options> {
  return { ...parts, tzid: null, dtstart: toDate(toReading(startSeconds)) };
}

/** A timed series follows the clocks of the zone that its rule names, else those of the event's own. */
function offsetsOfSeries(
  { timeZoneId }: CalendarEventFields,
  tzid: Options['tzid'] | undefined,
  timeZones: TimeZone[],
) {
  const entry = timeZones.find(({ id }) => id === timeZoneId);
  const name = tzid ?? entry?.name;
  return name ? offsetsOf(name, entry) : browserOffset;
}

/** The end of a rule is written on the series' own clock, or with a "Z" as a moment. Of all-day ones the date counts. */
export function withUntil(
  parts: Partial<Options>,
  { isAllDay, recurrenceRule }: Pick<CalendarEventFields, 'isAllDay' | 'recurrenceRule'>,
  { toReading }: Clock,
) {
  const isMoment = !isAllDay && /UNTIL=\w+Z/i.test(recurrenceRule!);
  return parts.until && isMoment ? { ...parts, until: toDate(toReading(parts.until.getTime() / 1000)) } : parts;
}

/** A rule that counts no dates may begin whole intervals later: the library walks through all from the first one on. */
function shortlyBefore(moment: number, { freq, interval, count, dtstart }: Partial<Options>) {
  const start = dtstart!.getTime() / 1000;
  const days = freq === Frequency.DAILY ? 1 : freq === Frequency.WEEKLY ? 7 : 0;
  const step = days * (interval || 1) * secInDay;
  const skipped = step && !count ? Math.floor((moment - start) / step) - 1 : 0;
  return toDate(start + Math.max(0, skipped) * step);
}

function toDate(seconds: number) {
  return new Date(seconds * 1000);
}
