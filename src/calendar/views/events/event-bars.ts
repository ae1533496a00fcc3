import { type WallEvent, toPiece } from './wall-event';
import type { EventPiece } from '../../data/open-event/calendar-event.selectors';
import { secInDay } from '~/core/helpers/seconds';

/** An event in one line of days. */
export interface EventBar {
  event: EventPiece;
  /** The one in which it begins, from 0. */
  day: number;
  lane: number;
  /** In days. */
  span: number;
}

interface Place extends Omit<EventBar, 'event'> {
  source: WallEvent;
}

/**
 * Lays the events of a line's days into lanes. Each keeps its lane to its end; a lane that is free goes to the day's
 * first event without one. What finds none is not drawn.
 */
export function getEventBars(days: WallEvent[][], laneCount: number, firstDay: number): EventBar[] {
  const lanes: (Place | null)[] = new Array(laneCount).fill(null);
  const places: Place[] = [];
  days.forEach((events, day) => {
    const held = lanes.map(place => place?.source);
    const waiting = events.filter(event => !held.includes(event));
    for (const [lane, place] of lanes.entries()) {
      if (place && events.includes(place.source)) {
        place.span++;
        continue;
      }
      const source = waiting.shift();
      const next = source ? { source, day, lane, span: 1 } : null;
      lanes[lane] = next;
      if (next) places.push(next);
    }
  });
  const end = firstDay + days.length * secInDay;
  return places.map(({ source, ...place }) => ({
    ...place,
    event: toPiece(source, firstDay + place.day * secInDay, end),
  }));
}
