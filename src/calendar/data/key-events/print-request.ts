import type { KeyEventsDates, KeyEventsPrintRequest } from './key-events-print-request';
import type { KeyEventsLastView } from './key-events.enums';
import { type CalendarPeriod, getComingYearPeriod } from '../calendar-periods';
import dayjs from '~/core/helpers/dayjs';
import { CalendarEventOccurrence } from '~/core/models/calendar-event-occurrence';

/** Returns the days that the user has selected, or undefined to print the visible period. */
export function getSelectedPrintPeriod({ startDate, endDate }: KeyEventsDates): CalendarPeriod | undefined {
  return startDate && endDate ? { startDate: dayjs.unix(startDate), endDate: dayjs.unix(endDate) } : undefined;
}

export function createKeyEventsPrintRequest(
  occurrences: CalendarEventOccurrence[],
  viewType: KeyEventsLastView,
  { startDate, endDate }: CalendarPeriod = getComingYearPeriod(),
): KeyEventsPrintRequest {
  const todaysOffset = dayjs().utcOffset();
  return {
    localTime: todaysOffset,
    viewType,
    calendarEvents: occurrences.map(event => shiftTimesForPrint(event, todaysOffset)),
    startTime: startDate.unix(),
    endTime: endDate.unix(),
  };
}

/**
 * Corrects the times of an event for printing. The server uses today's UTC offset for all events, so in winter it would
 * print events in summer one hour off.
 */
function shiftTimesForPrint(event: CalendarEventOccurrence, todaysOffset: number) {
  const shiftTime = (moment: number) => moment + (dayjs.unix(moment).utcOffset() - todaysOffset) * 60;
  return new CalendarEventOccurrence({
    ...event,
    startTime: shiftTime(event.startTime),
    endTime: shiftTime(event.endTime),
  });
}
