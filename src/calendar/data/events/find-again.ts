import dayjs from '~/core/helpers/dayjs';
import type { CalendarEventFields } from '~/core/models/calendar-event-fields';

/** Names one date of an event. */
export interface EventDate {
  id: number;
  /** Unix seconds. */
  startTime: number;
}

/** The date as it is now: itself, what was made of it, or the one that its series has on that day. */
export function findAgain<Event extends CalendarEventFields>(occurrences: Event[], { id, startTime }: EventDate) {
  return (
    occurrences.find(event => event.id === id && event.startTime === startTime) ??
    occurrences.find(
      event => [event.recurrenceEventId, event.id].includes(id) && event.originalStartTime === startTime,
    ) ??
    occurrences.find(event => event.id === id && dayjs.unix(event.startTime).isSame(dayjs.unix(startTime), 'day'))
  );
}
