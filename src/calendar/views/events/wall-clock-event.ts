import { getEventColor } from '../../data/event-color';
import type { EventSegment } from '../../data/open-event/calendar-event.selectors';
import { getUtcMidnightOfLocalDate, reinterpretLocalAsUtc } from '~/core/helpers/all-day-times';
import type { Dayjs } from '~/core/helpers/dayjs';
import { secInDay } from '~/core/helpers/seconds';
import type { CalendarEventOccurrence } from '~/core/models/calendar-event-occurrence';

/**
 * An event whose local times are stored as if they were UTC, in unix seconds. So every day has 24 hours, even when the
 * clocks change.
 */
export interface WallClockEvent {
  event: CalendarEventOccurrence;
  start: number;
  end: number;
}

export function convertTimesToWallClock(event: CalendarEventOccurrence): WallClockEvent {
  const start = reinterpretLocalAsUtc(event.startTime);
  // When the clocks are set back, an event may end at an earlier time of day than it started.
  return { event, start, end: Math.max(start, reinterpretLocalAsUtc(event.endTime)) };
}

/** Returns midnight UTC of a date, in unix seconds. */
export function getMidnightAsWallClockTime(date: Dayjs) {
  return getUtcMidnightOfLocalDate(date.unix());
}

/** Whether the event is in the period. An event that ends exactly at `from` is outside, unless it has no duration. */
export function isEventInPeriod({ start, end }: WallClockEvent, from: number, to: number) {
  return start < to && (end > from || start >= from);
}

export function isEventCoveringDay({ start, end }: WallClockEvent, day: number) {
  return start <= day && end >= day + secInDay;
}

/** Returns the event with its colour, and with flags that tell whether it starts and ends in the period. */
export function createEventSegment({ event, start, end }: WallClockEvent, from: number, to: number): EventSegment {
  return { ...event, color: getEventColor(event), isStart: start >= from, isEnd: end <= to };
}
