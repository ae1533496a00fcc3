import type { OccurrenceKey } from '../data/events/find-occurrence';

/**
 * Returns the event to which a URL leads. Returns null if the URL only selects the calendar or the page "Key events",
 * and undefined for other URLs.
 */
export function parseOccurrenceFromUrl(url: string): OccurrenceKey | null | undefined {
  const segments = url.toLowerCase().replace(/^\//, '').split('/');
  if (segments.includes('selectedevent')) return { id: Number(segments[2]), startTime: Number(segments[4]) };
  return segments.includes('calendartype') ? null : undefined;
}
