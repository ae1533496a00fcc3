import type { CalendarEventFields } from '~/core/models/calendar-event-fields';

type Identity = Partial<Pick<CalendarEventFields, 'id' | 'remoteId'>>;
type EventDate = Identity & Partial<Pick<CalendarEventFields, 'startTime'>>;

/** Imported events have only the id of their own calendar. */
export function isSameEvent(one: Identity, other: Identity) {
  return (!!one.id && one.id === other.id) || (!!one.remoteId && one.remoteId === other.remoteId);
}

/** All dates of a series have one id. */
export function isSameDate(one: EventDate, other: EventDate) {
  return one.startTime === other.startTime && isSameEvent(one, other);
}
