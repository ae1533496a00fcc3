import { getEventColor } from '../../data/event-color';
import type { EventSegment } from '../../data/open-event/calendar-event.selectors';
import { getUtcMidnightOfLocalDate, reinterpretLocalAsUtc } from '~/core/helpers/all-day-times';
import type { Dayjs } from '~/core/helpers/dayjs';
import { secInDay } from '~/core/helpers/seconds';
import type { CalendarEventOccurrence } from '~/core/models/calendar-event-occurrence';

/** An event with its times as wall-clock time, in seconds. Every day then has 24 hours, even when the clocks change. */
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

/** Returns midnight of a date as wall-clock time: the unix seconds of midnight UTC on the same date. */
export function getMidnightAsWallClockTime(date: Dayjs) {
  return getUtcMidnightOfLocalDate(date.unix());
}

/**
 * Whether the event is in the period. An event that ends exactly when the period starts counts only if it has no
 * duration.
 */
export function isEventInPeriod({ start, end }: WallClockEvent, from: number, to: number) {
  return start < to && (end > from || start >= from);
}

export function isEventCoveringDay({ start, end }: WallClockEvent, day: number) {
  return start <= day && end >= day + secInDay;
}

/**
 * Returns the part of an event that is shown in a period, with flags that tell whether the event starts and ends in
 * this period.
 */
export function createEventSegment({ event, start, end }: WallClockEvent, from: number, to: number): EventSegment {
  return { ...event, color: getEventColor(event), isStart: start >= from, isEnd: end <= to };
}
