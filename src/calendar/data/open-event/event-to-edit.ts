import { endsOf } from '../event-occurrences';
import { isDateOfSeries } from '../event-overrides';
import { CalendarEventType, CalendarKind } from '~/core/enums/calendar';
import { CalendarEvent } from '~/core/models/calendar-event';

/** A series moves to the chosen date. */
export function getEditEvent(event: CalendarEvent | null, occurrenceStart: number, calendarKind: CalendarKind) {
  if (!event) {
    const isKeyEvent = calendarKind === CalendarKind.KeyEvents;
    return new CalendarEvent({ type: isKeyEvent ? CalendarEventType.KeyEvent : CalendarEventType.Private });
  }
  if (!event.recurrenceRule || isDateOfSeries(event)) return new CalendarEvent(event);
  return new CalendarEvent({
    ...event,
    startTime: occurrenceStart,
    endTime: endsOf(event)(occurrenceStart),
    originalStartTime: occurrenceStart,
  });
}
