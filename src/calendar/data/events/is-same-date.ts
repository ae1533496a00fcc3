import type { CalendarEventFields } from '~/core/models/calendar-event-fields';

type EventDate = Pick<CalendarEventFields, 'id' | 'remoteId' | 'startTime'>;

/** All dates of a series have one id, and imported events only that of their own calendar. */
export function isSameDate(one: EventDate, other: EventDate) {
  if (one.startTime !== other.startTime) return false;
  return (!!one.id && one.id === other.id) || (!!one.remoteId && one.remoteId === other.remoteId);
}
