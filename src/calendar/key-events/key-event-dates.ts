import { DatePatternConstants } from '~/core/enums/dates';
import type { CalendarEventItem } from '~/core/models/calendar-event-item';
import { formatDate } from '~/core/pipes/format-date';

const { dateFormat, dayFormat, fullDayFormat, timeFormat } = DatePatternConstants;
const secondsOfDay = 86_400;

type Times = Pick<CalendarEventItem, 'startTime' | 'endTime'>;

/** The table's columns name the end only where it differs from the start. */
export function describeDates({ startTime, endTime }: Times) {
  const range = (pattern: string, endPattern = pattern) => {
    const [start, end] = [startTime, endTime].map(time => formatDate(time, pattern));
    return start === end ? start : `${start} - ${formatDate(endTime, endPattern)}`;
  };
  const lastDay = endTime - startTime >= secondsOfDay ? ` (${formatDate(endTime, dateFormat)})` : '';
  return {
    date: range(dateFormat),
    day: range(fullDayFormat, dayFormat),
    time: range(timeFormat) + lastDay,
  };
}
