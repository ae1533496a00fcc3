import type { DayBlock } from './day-blocks';

const slotsPerHour = 2;
/** The half hour that starts at 7:00. */
const defaultSlot = 7 * slotsPerHour;

/**
 * Returns the half hour (0 to 47) to which the calendar scrolls first:
 * - during a search, one hour before the first event found;
 * - otherwise, one hour before the selected event;
 * - without such an event, 7:00, or the earliest start of an event if that is before 7:00.
 */
export function getInitialScrollSlot(blocks: DayBlock[], selectedTime: number, isSearched = false) {
  const target = isSearched ? blocks[0] : blocks.find(({ event }) => event.startTime === selectedTime);
  if (target) return Math.max(0, target.slot - slotsPerHour);
  return Math.min(defaultSlot, ...blocks.map(({ slot }) => slot));
}
