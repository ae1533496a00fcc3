import type { EventDate } from '../data/events/find-again';

/** The date of an event that an address names; null when it only names the page, nothing when it is the page's own. */
export function getLinkedDate(address: string): EventDate | null | undefined {
  const segments = address.toLowerCase().replace(/^\//, '').split('/');
  if (segments.includes('selectedevent')) return { id: Number(segments[2]), startTime: Number(segments[4]) };
  return segments.includes('calendartype') ? null : undefined;
}
