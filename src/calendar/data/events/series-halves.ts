import { toListItem } from '../all-day-shift';
import { CalendarEvent } from '~/core/models/calendar-event';

/**
 * A series that was cut in two, in whatever order the halves come: the new one has the larger id, and may begin before
 * the old one. `heir` is the new one. It names the old series, for the screens of a date that has gone over to it.
 */
export function readHalves(events: CalendarEvent[]) {
  const [old, next] = events.map(half => toListItem(half)).sort((a, b) => a.id - b.id);
  return { old, next, heir: new CalendarEvent({ ...next, recurrenceEventId: old.id }) };
}
