import { getEventColor } from '../../data/event-color';
import type { EventPiece } from '../../data/open-event/calendar-event.selectors';
import { toUtcMidnight, toUtcReading } from '~/core/helpers/all-day-times';
import type { Dayjs } from '~/core/helpers/dayjs';
import { secInDay } from '~/core/helpers/seconds';
import type { CalendarEventOccurrence } from '~/core/models/calendar-event-occurrence';

/** An event as a clock on the wall reads its times, in seconds: so every day has 24 hours, whatever the clocks do. */
export interface WallEvent {
  event: CalendarEventOccurrence;
  start: number;
  end: number;
}

export function toWallEvent(event: CalendarEventOccurrence): WallEvent {
  const start = toUtcReading(event.startTime);
  return { event, start, end: Math.max(start, toUtcReading(event.endTime)) };
}

/** Its beginning on the same clock. */
export function toWallDay(date: Dayjs) {
  return toUtcMidnight(date.unix());
}

/** What ends as the period begins is not in it; what has no length is where it starts. */
export function isEventInPeriod({ start, end }: WallEvent, from: number, to: number) {
  return start < to && (end > from || start >= from);
}

export function coversDay({ start, end }: WallEvent, day: number) {
  return start <= day && end >= day + secInDay;
}

/** What is drawn of it in a period. */
export function toPiece({ event, start, end }: WallEvent, from: number, to: number): EventPiece {
  return { ...event, color: getEventColor(event), isStart: start >= from, isEnd: end <= to };
}
