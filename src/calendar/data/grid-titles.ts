import dayjs from '~/core/helpers/dayjs';
import { formatDate } from '~/core/pipes/format-date';

/** Pixels between the cells of a month. */
export const monthViewPadding = 5;
export const dayAndWeekViewPadding = 9;

/** One day's piece of an event that may run over several. */
interface BarCell {
  isStart?: boolean;
  isEnd?: boolean;
  isNotEnd?: boolean;
  /** Days from this one to the event's end, this one included. */
  dateDiff?: number;
}

/** How far the title of a bar may run, which is to the end of the bar or of the week. */
export function getTitleMaxWidth(cell: BarCell | null | undefined, dayOfWeek: number) {
  if (!cell) return '';
  const { isStart, isEnd, isNotEnd, dateDiff = 0 } = cell;
  const room = 7 - dayOfWeek;
  if (isStart && isEnd) return { width: '100%' };
  if (isStart && dateDiff <= room) {
    return { width: `calc(${100 * dateDiff}% + ${monthViewPadding * (dateDiff - 2) + dateDiff}px)` };
  }
  if (isStart) return { width: `calc(${100 * room}% + ${(monthViewPadding + 1) * (room - 1)}px)` };
  if (isNotEnd)
    return { width: dateDiff > room ? `${100 * room}%` : `calc(${100 * dateDiff}% - ${monthViewPadding}px)` };
  return isEnd && dateDiff <= room ? { width: '100%' } : {};
}

/** `partsDuration` is a timed event's length in half hours. */
export function getTitleMaxHeight(box: { partsDuration: number } | null | undefined) {
  if (!box) return '';
  const { partsDuration: parts } = box;
  const space = parts <= 1 ? '- 2px' : `+ ${2 * parts - dayAndWeekViewPadding}px`;
  return { height: `calc(${100 * parts}% ${space})` };
}

/** "9:05a". */
export function getProcessedTime(moment?: number | null) {
  return moment ? formatDate(dayjs.unix(moment), 'h:mma').replace(/(?<=[ap])m$/i, '') : '';
}
