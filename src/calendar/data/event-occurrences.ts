import { filterRemovedAndEditedEvents } from './event-overrides';
import { getRRuleEvents } from './series-dates';
import type { Dayjs } from '~/core/helpers/dayjs';
import type { CalendarEventItem } from '~/core/models/calendar-event-item';
import { CalendarEventOccurrence } from '~/core/models/calendar-event-occurrence';
import type { TimeZone } from '~/core/models/time-zone';

/**
 * Wants all-day rows on local days (`fromServerRows`). Single events come back whatever their date, and series reach
 * a little beyond the period: `isEventInPeriod` tells what is in it.
 */
export function extractRepeatableEvents(
  rows: CalendarEventItem[] | null | undefined,
  currentUserId: number | null,
  timeZones: TimeZone[],
  periodStart: Dayjs,
  periodEnd: Dayjs,
) {
  const occurrences = (rows ?? []).flatMap(row =>
    extractEvents(row, getRRuleEvents(row, timeZones, periodStart, periodEnd), currentUserId),
  );
  return setNewEventIndex(filterRemovedAndEditedEvents(occurrences));
}

export function extractEvents(row: CalendarEventItem, dates: number[], currentUserId: number | null) {
  if (!dates.length && !row.recurrenceRule) return [getNewEvent(row, currentUserId, row.startTime, row.endTime)];
  return dates
    .map(date => (row.isAllDay ? toMidnight(date) : date))
    .map(start => getNewEvent(row, currentUserId, start, start + row.endTime - row.startTime));
}

export function getNewEvent(row: CalendarEventItem, currentUserId: number | null, startTime: number, endTime: number) {
  return new CalendarEventOccurrence({ ...row, isOwned: row.personId === currentUserId, startTime, endTime });
}

/** In place. */
export function setNewEventIndex(occurrences: CalendarEventOccurrence[]) {
  occurrences.forEach((occurrence, position) => (occurrence.index = position + 1));
  return occurrences;
}

/** Touching an edge is enough. */
export function isEventInPeriod(event: Pick<CalendarEventItem, 'startTime' | 'endTime'>, from: Dayjs, to: Dayjs) {
  return event.startTime * 1000 <= to.valueOf() && event.endTime * 1000 >= from.valueOf();
}

/** After a change of the clocks an all-day series comes at 01:00, or at 23:00 of the day before. */
function toMidnight(date: number) {
  const hour = new Date(date * 1000).getHours();
  return date - (hour === 23 ? -1 : hour) * 3600;
}
