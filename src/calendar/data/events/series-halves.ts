import { toListItem } from '../all-day-shift';
import { CalendarEvent } from '~/core/models/calendar-event';

/**
 * A series that was cut in two, in whatever order the halves come: the one that begins earlier keeps the id and the
 * past. `heir` is the other one. It names the old series, for the screens of a date that has gone over to it.
 */
export function readHalves(events: CalendarEvent[]) {
  const [old, next] = events.map(half => toListItem(half)).sort((a, b) => a.startTime - b.startTime);
  return { old, next, heir: new CalendarEvent({ ...next, recurrenceEventId: old.id }) };
}
