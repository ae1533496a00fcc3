import { createOccurrenceEndCalculator } from '../event-occurrences';
import { isWholeSeries } from '../event-overrides';
import { CalendarEventType, CalendarKind } from '~/core/enums/calendar';
import { CalendarEvent } from '~/core/models/calendar-event';

export function getEditEvent(event: CalendarEvent | null, occurrenceStart: number, calendarKind: CalendarKind) {
  if (!event) {
    const isKeyEvent = calendarKind === CalendarKind.KeyEvents;
    return new CalendarEvent({ type: isKeyEvent ? CalendarEventType.KeyEvent : CalendarEventType.Private });
  }
  return copyEventForOccurrence(event, occurrenceStart);
}

/** Returns a copy of the event. If the event repeats, the copy starts at `occurrenceStart`. */
export function copyEventForOccurrence(event: CalendarEvent, occurrenceStart: number) {
  if (!isWholeSeries(event)) return new CalendarEvent(event);
  const getOccurrenceEnd = createOccurrenceEndCalculator(event);
  return new CalendarEvent({
    ...event,
    startTime: occurrenceStart,
    endTime: getOccurrenceEnd(occurrenceStart),
    originalStartTime: occurrenceStart,
  });
}
