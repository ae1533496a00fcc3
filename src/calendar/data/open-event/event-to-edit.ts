import { endsOf } from '../event-occurrences';
import { isDateOfSeries } from '../event-overrides';
import { CalendarEventType, CalendarKind } from '~/core/enums/calendar';
import { CalendarEvent } from '~/core/models/calendar-event';

export function getEditEvent(event: CalendarEvent | null, occurrenceStart: number, calendarKind: CalendarKind) {
  if (!event) {
    const isKeyEvent = calendarKind === CalendarKind.KeyEvents;
    return new CalendarEvent({ type: isKeyEvent ? CalendarEventType.KeyEvent : CalendarEventType.Private });
  }
  return standOn(event, occurrenceStart);
}

/** A series moves to the chosen date. */
export function standOn(event: CalendarEvent, startTime: number) {
  if (!event.recurrenceRule || isDateOfSeries(event)) return new CalendarEvent(event);
  return new CalendarEvent({ ...event, startTime, endTime: endsOf(event)(startTime), originalStartTime: startTime });
}
