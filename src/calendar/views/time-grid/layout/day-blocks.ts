import { getEventsByOrder } from './event-columns';
import { type WallEvent, coversDay, isEventInPeriod, toPiece } from '../../events/wall-event';
import type { EventPiece } from '../../../data/open-event/calendar-event.selectors';
import { secInDay } from '~/core/helpers/seconds';

const slotSeconds = 1800;
export const slotsOfDay = secInDay / slotSeconds;

/** A timed event on one of its days. */
export interface DayBlock {
  event: EventPiece;
  /** The half hour in which it begins, from 0. */
  slot: number;
  /** In half hours. */
  partsDuration: number;
  column: number;
  /** So many share the width. */
  columns: number;
}

/** What covers a whole day stands among its all-day events. */
function isEventInDay(event: WallEvent, day: number) {
  return !event.event.isAllDay && isEventInPeriod(event, day, day + secInDay) && !coversDay(event, day);
}

/** In the order in which they begin. */
export function getDayBlocks(events: WallEvent[], day: number): DayBlock[] {
  const timed = events.filter(event => isEventInDay(event, day)).map(event => toSlots(event, day));
  const eventsByOrder = getEventsByOrder(timed, slotsOfDay);
  return eventsByOrder.flatMap((columns, slot) =>
    columns.flatMap((block, column) => {
      if (block?.slot !== slot) return [];
      const { event, partsDuration } = block;
      return { event, slot, partsDuration, column, columns: columns.length };
    }),
  );
}

/** An event that comes over from the day before begins in the first half hour, one that goes on ends in the last. */
function toSlots(event: WallEvent, day: number) {
  const slot = Math.max(0, Math.floor((event.start - day) / slotSeconds));
  const endSlot = Math.min(slotsOfDay, Math.ceil((event.end - day) / slotSeconds));
  const piece = { ...toPiece(event, day, day + secInDay), isStart: true };
  return { event: piece, slot, partsDuration: Math.max(1, endSlot - slot) };
}
