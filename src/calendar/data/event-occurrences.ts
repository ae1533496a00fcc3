import { filterRemovedAndEditedEvents, isDateOfSeries } from './event-overrides';
import { getRRuleEvents } from './series-dates';
import { toLocalReading, toUtcMidnight, toUtcReading } from '~/core/helpers/all-day-times';
import type { Dayjs } from '~/core/helpers/dayjs';
import type { CalendarEventFields } from '~/core/models/calendar-event-fields';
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
    isDateOfSeries(row)
      ? [getNewEvent(row, currentUserId, row.startTime, row.endTime)]
      : extractEvents(row, getRRuleEvents(row, timeZones, periodStart, periodEnd), currentUserId),
  );
  return setNewEventIndex(filterRemovedAndEditedEvents(occurrences));
}

export function extractEvents(row: CalendarEventItem, dates: number[], currentUserId: number | null) {
  if (!dates.length && !row.recurrenceRule) return [getNewEvent(row, currentUserId, row.startTime, row.endTime)];
  const endOf = endsOf(row);
  return dates.map(start => getNewEvent(row, currentUserId, start, endOf(start)));
}

export function getNewEvent(row: CalendarEventItem, currentUserId: number | null, startTime: number, endTime: number) {
  return Object.assign(new CalendarEventOccurrence(row), {
    isOwned: row.personId === currentUserId,
    startTime,
    endTime,
  });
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

/** An all-day event lasts the same days whenever it comes, though some have 23 hours or 25. */
export function endsOf({ isAllDay, startTime, endTime }: CalendarEventFields) {
  if (!isAllDay) return (start: number) => start + endTime - startTime;
  const length = toUtcReading(endTime) - toUtcMidnight(startTime);
  return (start: number) => toLocalReading(toUtcMidnight(start) + length);
}
