import type { DayBlock } from './day-blocks';

/** 7:00. */
const usualSlot = 14;

/** A grid opens at 7:00, or earlier for an earlier event; when it leads to one, as a search does, an hour before that. */
export function getOpeningSlot(blocks: DayBlock[], selectedTime: number, isSearched = false) {
  const target = isSearched ? blocks[0] : blocks.find(({ event }) => event.startTime === selectedTime);
  return target ? Math.max(0, target.slot - 2) : Math.min(usualSlot, ...blocks.map(({ slot }) => slot));
}
