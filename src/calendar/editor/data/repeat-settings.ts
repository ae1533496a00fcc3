import { dayOf, isLastOfMonth, ordinalOf, weekdayOf } from './event-span';
import { RepeatRuleDefaults } from './repeat-rule-defaults';
import { EditEventService } from './edit-event.service';
import { readRepeatDays } from '../../data/open-event/repeat-days';
import { withUntil } from '../../data/series-dates';
import type { Clock } from '../../data/wall-clock';
import { MonthlyRepeatType, RepeatEnds, RepeatUnit } from '~/core/enums/calendar';
import { tryParseRRule } from '~/core/helpers/try-parse-rrule';
import type { CalendarEventFields } from '~/core/models/calendar-event-fields';

const { OnDate, OnCount, OnLastDate } = MonthlyRepeatType;

type Repeating = Pick<CalendarEventFields, 'isAllDay' | 'recurrenceRule'>;

/** What a form can say of a rule. An event whose rule can't be read doesn't repeat. */
export function readRepeatSettings(event: Repeating, start: number, clock: Clock): RepeatRuleDefaults {
  const startDay = weekdayOf(start);
  const settings = Object.assign(new RepeatRuleDefaults(), { startDay, selectedDays: [startDay] });
  const rule = tryParseRRule(event.recurrenceRule)?.origOptions;
  if (!rule) {
    return { ...settings, isRecurrenceEvent: false, repeatTimeType: RepeatUnit.Day, ends: RepeatEnds.Never };
  }
  const days = readRepeatDays(rule);
  const until = withUntil(rule, event, clock).until;
  return {
    ...settings,
    isRecurrenceEvent: true,
    repeatTimeType: EditEventService.getRepeatTimeType(rule.freq),
    every: rule.interval ?? 1,
    after: rule.count ?? 1,
    ends: rule.count ? RepeatEnds.After : until ? RepeatEnds.On : RepeatEnds.Never,
    untilDay: until ? lastDayBefore(until.getTime() / 1000, start) : undefined,
    monthlyType: !days[0]?.ordinal ? OnDate : days[0].ordinal === 'last' ? OnLastDate : OnCount,
    selectedDays: days.length ? days.map(({ day }) => day) : settings.selectedDays,
  };
}

/** On another day, the start's weekday takes the place of the former one; "the last" may become "the fourth". */
export function followStart(settings: RepeatRuleDefaults, start: number): RepeatRuleDefaults {
  const { selectedDays = [], startDay } = settings;
  const weekday = weekdayOf(start);
  const monthlyType = settings.monthlyType === OnLastDate && !isLastOfMonth(start) ? OnCount : settings.monthlyType;
  const days = selectedDays.map(day => (day === startDay ? weekday : day));
  return {
    ...settings,
    monthlyType,
    monthlyByWeekDay: monthlyType === OnLastDate ? -1 : ordinalOf(start),
    selectedDays: weekday === startDay ? selectedDays : [...new Set(days)],
  };
}

export function areSettingsChanged(before: RepeatRuleDefaults, now: RepeatRuleDefaults) {
  return before.every !== now.every || areDaysChosen(before, now) || isEndChanged(before, now);
}

/** Any use of the weekdays' buttons makes a new list, and counts. */
export function areDaysChosen(before: RepeatRuleDefaults, now: RepeatRuleDefaults) {
  const { repeatTimeType: unit } = now;
  return (
    before.repeatTimeType !== unit ||
    (unit === RepeatUnit.Month && before.monthlyType !== now.monthlyType) ||
    (unit === RepeatUnit.Week && before.selectedDays !== now.selectedDays)
  );
}

export function isEndChanged(before: RepeatRuleDefaults, now: RepeatRuleDefaults) {
  return (
    before.ends !== now.ends ||
    (now.ends === RepeatEnds.On && before.untilDay !== now.untilDay) ||
    (now.ends === RepeatEnds.After && before.after !== now.after)
  );
}

/** A series that was cut ends right before a date, on the day of which it has none any more. */
function lastDayBefore(until: number, start: number) {
  return dayOf(until - (start - dayOf(start)));
}
