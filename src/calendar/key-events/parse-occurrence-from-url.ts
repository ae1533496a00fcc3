import type { OccurrenceKey } from '../data/events/find-occurrence';

/**
 * Returns the id and the start time of the event in a link's URL. Returns null if the URL only selects a kind of
 * calendar, and undefined for the plain URL of the calendar page.
 */
export function parseOccurrenceFromUrl(url: string): OccurrenceKey | null | undefined {
  const segments = url.toLowerCase().replace(/^\//, '').split('/');
  if (segments.includes('selectedevent')) return { id: Number(segments[2]), startTime: Number(segments[4]) };
  return segments.includes('calendartype') ? null : undefined;
}
