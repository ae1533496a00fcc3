import type { KeyEventsDates, KeyEventsPrintRequest } from './key-events-print-request';
import type { KeyEventsLastView } from './key-events.enums';
import { type CalendarPeriod, getComingYear } from '../calendar-periods';
import dayjs from '~/core/helpers/dayjs';
import { CalendarEventOccurrence } from '~/core/models/calendar-event-occurrence';

/** Nothing when what the screen shows is to be printed. */
export function getChosenPeriod({ startDate, endDate }: KeyEventsDates): CalendarPeriod | undefined {
  return startDate && endDate ? { startDate: dayjs.unix(startDate), endDate: dayjs.unix(endDate) } : undefined;
}

export function createPrintRequest(
  occurrences: CalendarEventOccurrence[],
  viewType: KeyEventsLastView,
  { startDate, endDate }: CalendarPeriod = getComingYear(),
): KeyEventsPrintRequest {
  const localTime = dayjs().utcOffset();
  return {
    localTime,
    viewType,
    calendarEvents: occurrences.map(event => withOneOffset(event, localTime)),
    startTime: startDate.unix(),
    endTime: endDate.unix(),
  };
}

/** The server adds today's offset to all times, also to those on the other side of a change of the clocks. */
function withOneOffset(event: CalendarEventOccurrence, localTime: number) {
  const shift = (moment: number) => moment + (dayjs.unix(moment).utcOffset() - localTime) * 60;
  return new CalendarEventOccurrence({
    ...event,
    startTime: shift(event.startTime),
    endTime: shift(event.endTime),
  });
}
