import rrule from 'rrule';
import type * as Rules from 'rrule';
import { momentIn, readingIn } from './clocks';
import type { CalendarEvent } from './events';

const { RRule } = rrule as unknown as typeof Rules;

const day = 86_400;
const toDate = (reading: number) => new Date(reading * 1000);
const toText = (reading: number) =>
  toDate(reading)
    .toISOString()
    .replace(/[-:]|\.\d+Z/g, '');

type Series = Pick<CalendarEvent, 'startTime' | 'recurrenceRule' | 'isAllDay' | 'timeZone'>;

/** Without a rule that can be read there is nothing to repeat. */
function partsOf({ recurrenceRule }: Series) {
  try {
    return RRule.fromString(recurrenceRule).origOptions;
  } catch {
    return null;
  }
}

/** All-day events keep the days of UTC; the others follow the clocks that their rule names, or else their own. */
const zoneOf = ({ isAllDay, timeZone }: Series, tzid?: string | null) =>
  isAllDay ? 'UTC' : (tzid ?? timeZone?.name ?? 'UTC');

/** Its rule makes sense, and its zone exists. */
export function canBeRead(series: Series) {
  try {
    readingIn(zoneOf(series, partsOf(series)?.tzid), series.startTime);
    return !!partsOf(series);
  } catch {
    return false;
  }
}

/** The starts of a series between two moments (unix seconds), both included. */
export function startsOf(series: Series, from: number, to: number) {
  const parts = partsOf(series);
  if (!parts) return [];
  const zone = zoneOf(series, parts.tzid);
  const endsAtMoment = parts.until && /UNTIL=\w+Z/i.test(series.recurrenceRule);
  const until = endsAtMoment ? toDate(readingIn(zone, parts.until!.getTime() / 1000)) : parts.until;
  const dtstart = toDate(readingIn(zone, series.startTime));
  // The library counts by a clock without a zone: its own conversions are wrong around a change of the clocks.
  return new RRule({ ...parts, until, tzid: null, dtstart })
    .between(toDate(from - day), toDate(to + day), true)
    .map(date => momentIn(zone, date.getTime() / 1000))
    .filter(start => start >= from && start <= to);
}

/** `rule` is what follows "RRULE:". */
export function ruleFrom(startTime: number, zone: string, rule: string) {
  const start = toText(readingIn(zone, startTime));
  return `DTSTART${zone === 'UTC' ? `:${start}Z` : `;TZID=${zone}:${start}`}\nRRULE:${rule}`;
}

/** Its rule and last day when it ends on the day before a moment, or with `last`, its last date. */
export function endedBefore(series: Series, moment: number, last: number) {
  const tzid = partsOf(series)?.tzid;
  const zone = zoneOf(series, tzid);
  const startOfDay = (moment: number) => Math.floor(readingIn(zone, moment) / day) * day;
  const end = Math.max(startOfDay(moment) - 1, readingIn(zone, last));
  const until = tzid ? toText(end) : `${toText(momentIn(zone, end))}Z`;
  const endOfDay = startOfDay(last) + day - 1;
  return {
    recurrenceRule: `${series.recurrenceRule.trim().replace(/;?\b(UNTIL|COUNT)=\w+/gi, '')};UNTIL=${until}`,
    untilTime: momentIn(zone, endOfDay),
  };
}

export const countOf = (series: Series) => partsOf(series)?.count ?? null;

/** The same rule with fewer dates, and the day of the last one. */
export function withCount(series: Series, count: number) {
  const recurrenceRule = series.recurrenceRule.replace(/\bCOUNT=\d+/i, `COUNT=${count}`);
  const last = startsOf({ ...series, recurrenceRule }, series.startTime, series.startTime + 200 * 366 * day).at(-1);
  return { recurrenceRule, ...(last && { untilTime: endedBefore(series, last + 1, last).untilTime }) };
}
