import { type DayBlock, getDayBlocks } from './day-blocks';
import { type WallEvent, coversDay, toPiece, toWallDay } from '../../events/wall-event';
import type { EventPiece } from '../../../data/open-event/calendar-event.selectors';
import type { Dayjs } from '~/core/helpers/dayjs';
import { secInDay } from '~/core/helpers/seconds';

export interface DayView {
  allDays: EventPiece[];
  blocks: DayBlock[];
}

export function getDayView(events: WallEvent[], date: Dayjs): DayView {
  const day = toWallDay(date);
  const allDays = events.filter(event => isEventInAllDay(event, day));
  return { allDays: allDays.map(event => toPiece(event, day, day + secInDay)), blocks: getDayBlocks(events, day) };
}

/** One that ends exactly as the day begins is over. */
function isEventInAllDay(event: WallEvent, day: number) {
  const isWithin = (time: number) => time > day && time < day + secInDay;
  return coversDay(event, day) || (event.event.isAllDay && (isWithin(event.start) || isWithin(event.end)));
}
