import { type Options, RRule } from 'rrule';
import { type OffsetAt, browserOffset, momentOf, offsetsOf } from './zone-offsets';
import type { Dayjs } from '~/core/helpers/dayjs';
import { tryParseRRule } from '~/core/helpers/try-parse-rrule';
import type { CalendarEventItem } from '~/core/models/calendar-event-item';
import type { TimeZone } from '~/core/models/time-zone';

// The recurrence library counts in floating dates, whose UTC fields are a wall clock's. It is never told the zone:
// it would convert every date since the series began, and wrongly in the hours around a change of the clocks.

const secInDay = 86_400;

/** The starts of a series (unix seconds) in the period, and up to a day plus its length beyond either edge. */
export function getRRuleEvents(row: CalendarEventItem, timeZones: TimeZone[], periodStart: Dayjs, periodEnd: Dayjs) {
  const parts = tryParseRRule(row.recurrenceRule)?.origOptions;
  if (!parts) return [];
  const offsetAt = offsetsOfSeries(row, parts.tzid, timeZones);
  const options = getRRuleOptions(parts, row.startTime, offsetAt);
  const margin = row.endTime - row.startTime + secInDay;
  const starts = new RRule(options, true)
    .between(toDate(periodStart.unix() - margin), toDate(periodEnd.unix() + margin), true)
    .map(date => momentOf(date.getTime() / 1000, offsetAt));

  const endsBeforeItBegins = !!parts.until && row.startTime >= (row.untilTime ?? 0);
  return endsBeforeItBegins && !starts.includes(row.startTime) ? [...starts, row.startTime] : starts;
}

/** The rule's parts with a floating start in place of the written one. Its end is floating as it is written. */
export function getRRuleOptions(
  parts: Partial<Options>,
  startSeconds: number,
  offsetAt = browserOffset,
): Partial<Options> {
  return { ...parts, tzid: null, dtstart: toDate(startSeconds + offsetAt(startSeconds)) };
}

/** A timed series follows the clocks of the zone that it names; any other keeps the browser's offset at its start. */
function offsetsOfSeries(row: CalendarEventItem, tzid: Options['tzid'] | undefined, timeZones: TimeZone[]): OffsetAt {
  if (row.isAllDay || !tzid) return () => browserOffset(row.startTime);
  const entry = timeZones.find(({ id }) => id === row.timeZoneId);
  return offsetsOf(tzid, entry);
}

function toDate(seconds: number) {
  return new Date(seconds * 1000);
}
