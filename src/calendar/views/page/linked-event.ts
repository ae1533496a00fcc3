import type { CalendarTargetEvent } from '../../data/events/calendar-target-event';
import { parseOccurrenceFromUrl } from '../../key-events/parse-occurrence-from-url';
import type { CalendarEventOccurrence } from '~/core/models/calendar-event-occurrence';

/**
 * Returns the event to which a URL leads. Returns null if the URL only selects the calendar or the page "Key events",
 * and undefined for other URLs.
 */
export function parseEventFromUrl(url: string): CalendarTargetEvent | null | undefined {
  // The link to an imported event is "…/calendar/<remote id>/selectedExternalEvent/<start>/<view>/<calendar id>".
  const [, , remoteId, kind, startTime, , calendarId] = url.replace(/^\//, '').split('/');
  if (kind?.toLowerCase() === 'selectedexternalevent') {
    return {
      viewedEventId: null,
      externalEventId: decodeURIComponent(remoteId),
      viewedDate: Number(startTime),
      calendarId: Number(calendarId),
    };
  }
  const occurrence = parseOccurrenceFromUrl(url);
  if (!occurrence) return occurrence;
  return { viewedEventId: occurrence.id, externalEventId: null, viewedDate: occurrence.startTime, calendarId: null };
}

/**
 * Finds the event to which a link leads. If the linked date is missing, returns another occurrence of the same event.
 */
export function findImportedEventOfLink(
  events: CalendarEventOccurrence[],
  { externalEventId, viewedDate }: CalendarTargetEvent,
) {
  const linkedId = externalEventId?.toLowerCase();
  const occurrences = events.filter(event =>
    [event.remoteId, event.recurrenceRemoteId].some(id => !!id && id.toLowerCase() === linkedId),
  );
  return occurrences.find(({ startTime }) => startTime === viewedDate) ?? occurrences.at(0);
}
