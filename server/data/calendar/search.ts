import type { CalendarEvent } from './events';

export interface Period {
  startTime: number;
  endTime: number;
}

/** A series counts with its whole length, a changed date also where it would have been; and it brings its series. */
export function findInPeriod(rows: CalendarEvent[], period: Period) {
  const found = rows.filter(row => isIn(row, period));
  const seriesIds = new Set(found.map(({ recurrenceEventId }) => recurrenceEventId));
  const others = new Set(found);
  return [...found, ...rows.filter(row => seriesIds.has(row.id) && !others.has(row))];
}

function isIn(row: CalendarEvent, { startTime: from, endTime: to }: Period) {
  const { startTime, endTime, recurrenceRule, recurrenceEventId, originalStartTime, untilTime } = row;
  const touches = (start: number, end: number) => start <= to && end >= from;
  if (!recurrenceEventId && recurrenceRule) {
    return touches(startTime, (untilTime || Infinity) + endTime - startTime);
  }
  const length = Math.max(endTime - startTime, 86_400);
  return touches(startTime, endTime) || (!!originalStartTime && touches(originalStartTime, originalStartTime + length));
}
