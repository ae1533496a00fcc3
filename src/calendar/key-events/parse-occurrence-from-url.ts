import type { OccurrenceKey } from '../data/events/find-occurrence';

/**
 * Reads the occurrence of an event from the URL of a link. Returns null if the link contains only the kind of calendar,
 * and undefined for the plain URL of the calendar page.
 */
export function parseOccurrenceFromUrl(url: string): OccurrenceKey | null | undefined {
  const segments = url.toLowerCase().replace(/^\//, '').split('/');
  if (segments.includes('selectedevent')) return { id: Number(segments[2]), startTime: Number(segments[4]) };
  return segments.includes('calendartype') ? null : undefined;
}
