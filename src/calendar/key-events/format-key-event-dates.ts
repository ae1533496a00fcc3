import { DatePatternConstants } from '~/core/enums/dates';
import { secInDay } from '~/core/helpers/seconds';
import type { CalendarEventItem } from '~/core/models/calendar-event-item';
import { formatDate } from '~/core/pipes/format-date';

const { dateFormat, dayFormat, timeFormat } = DatePatternConstants;

type Times = Pick<CalendarEventItem, 'startTime' | 'endTime'>;

/**
 * Returns an event's date, weekday and time as texts for a table row. Each text is a range, for example "Mon - Tue", or
 * a single value if start and end would look the same.
 */
export function formatKeyEventDates({ startTime, endTime }: Times) {
  const formatRange = (pattern: string) => {
    const [start, end] = [startTime, endTime].map(time => formatDate(time, pattern));
    return start === end ? start : `${start} - ${end}`;
  };
  const lastDay = endTime - startTime >= secInDay ? ` (${formatDate(endTime, dateFormat)})` : '';
  return {
    date: formatRange(dateFormat),
    day: formatRange(dayFormat),
    time: formatRange(timeFormat) + lastDay,
  };
}
