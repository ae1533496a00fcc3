import { type Options, Weekday } from 'rrule';
import type { RepeatDay } from './calendar-event-repeat-detail';

/** Returns the weekdays on which an event repeats, sorted from Sunday to Saturday. */
export function getWeekdaysOfRepeatRule({ byweekday }: Partial<Options>): RepeatDay[] {
  return [byweekday ?? []]
    .flat()
    .filter(day => day instanceof Weekday)
    .map(({ weekday, n = 0 }): RepeatDay => ({ day: (weekday + 1) % 7, ordinal: n < 0 ? 'last' : n }))
    .sort((a, b) => a.day - b.day);
}
