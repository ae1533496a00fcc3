import { type Options, RRule } from 'rrule';
import { EditEventService } from './edit-event.service';
import { dayOf, weekdayOf } from './event-span';
import type { RepeatRuleDefaults } from './repeat-rule-defaults';
import { followStart } from './repeat-settings';
import { MonthlyRepeatType, RepeatEnds, RepeatUnit } from '~/core/enums/calendar';
import { secInDay } from '~/core/helpers/seconds';
import { tryParseRRule } from '~/core/helpers/try-parse-rrule';

/** When a series begins, as its own clock reads it, and that clock's zone; all-day ones have none. */
export interface SeriesStart {
  start: number;
  zone: string | null;
}

/** `start` is the date in the form: a series may have begun earlier. */
export function writeRule(
  settings: RepeatRuleDefaults,
  start: number,
  series: SeriesStart,
  days = chooseDays(followStart(settings, start), start, series.start),
) {
  const { every, repeatTimeType, ends, after } = settings;
  const options: Partial<Options> = { dtstart: toFloating(series.start), tzid: series.zone };
  EditEventService.setFrequencyOption(repeatTimeType, options);
  if (every > 1) options.interval = every;
  Object.assign(options, days);
  if (ends === RepeatEnds.On) options.until = toFloating(endOfDay(lastDayOf(settings, series.start)));
  if (ends === RepeatEnds.After) options.count = after;
  return RRule.optionsToString(options);
}

/** All that a stored rule says of its days. */
export function readRuleDays(rule: string): Partial<Options> {
  const options = tryParseRRule(rule)?.origOptions ?? {};
  return Object.fromEntries(Object.entries(options).filter(([name]) => /^by|^wkst/.test(name)));
}

/** The same dates from another start, or at another time; then the last day is named anew. */
export function renewRule(rule: string, { start, zone: tzid }: SeriesStart, untilDay?: number) {
  const startLine = RRule.optionsToString({ dtstart: toFloating(start), tzid });
  const stored = rule
    .replace(/^DTSTART.*\s*/im, '')
    .trim()
    .replace(/^(?:RRULE:)?/i, 'RRULE:');
  if (untilDay === undefined) return `${startLine}\n${stored}`;
  const until = RRule.optionsToString({ until: toFloating(endOfDay(untilDay)), tzid }).replace('RRULE:', '');
  return `${startLine}\n${stored.replace(/UNTIL=\w+/i, until)}`;
}

/** A series that would end before it begins is sought, and found, nowhere: it lasts for its first day. */
export function lastDayOf({ untilDay = 0 }: RepeatRuleDefaults, start: number) {
  return Math.max(untilDay, dayOf(start));
}

export function endOfDay(day: number) {
  return day + secInDay - 1;
}

function chooseDays(settings: RepeatRuleDefaults, start: number, firstStart: number): Partial<Options> {
  const { repeatTimeType, monthlyType, monthlyByWeekDay, selectedDays = [] } = settings;
  if (repeatTimeType === RepeatUnit.Week) {
    return { byweekday: selectedDays.map(EditEventService.getWeekDayByNumber) };
  }
  if (repeatTimeType !== RepeatUnit.Month) return {};
  if (monthlyType !== MonthlyRepeatType.OnDate) {
    return { byweekday: [EditEventService.getWeekDayByNumber(weekdayOf(start)).nth(monthlyByWeekDay)] };
  }
  const [day, firstDay] = [start, firstStart].map(reading => toFloating(reading).getUTCDate());
  // Months without a 31st would be left out.
  if (day === 31) return { bymonthday: [28, 29, 30, 31], bysetpos: -1 };
  return day === firstDay ? {} : { bymonthday: [day] };
}

function toFloating(reading: number) {
  return new Date(reading * 1000);
}
