import { CalendarView, KeyEventsViewMode } from '~/core/enums/calendar';
import dayjs, { type Dayjs } from '~/core/helpers/dayjs';
import type { CalendarEventFields } from '~/core/models/calendar-event-fields';
import { CalendarEventsFilter } from '~/core/models/calendar-events-filter';

/** Both ends belong to it. */
export interface CalendarPeriod {
  startDate: Dayjs;
  endDate: Dayjs;
}

const weeksOnPhones = 6;

export function getDayPeriod(date: Dayjs): CalendarPeriod {
  return { startDate: date.startOf('day'), endDate: date.endOf('day') };
}

/** Sunday to Saturday, in every language. Where a clock skips midnight, only that one day begins at one. */
export function getWeekPeriod(date: Dayjs): CalendarPeriod {
  const startDate = date.subtract(date.day(), 'day').startOf('day');
  return { startDate, endDate: startDate.add(6, 'day').endOf('day') };
}

export function getWeekDays(date: Dayjs) {
  const { startDate } = getWeekPeriod(date);
  return Array.from({ length: 7 }, (_, day) => startDate.add(day, 'day'));
}

export function getMonthPeriod(date: Dayjs): CalendarPeriod {
  return { startDate: date.startOf('month'), endDate: date.endOf('month') };
}

/** From the first day of the current month, whatever is selected. */
export function getComingYear(): CalendarPeriod {
  const startDate = dayjs().startOf('month');
  return { startDate, endDate: startDate.add(1, 'year') };
}

/** The whole weeks of a month; phones always show six. */
function getMonthGrid(date: Dayjs, isMobile: boolean): CalendarPeriod {
  const { startDate } = getWeekPeriod(date.startOf('month'));
  const lastDay = isMobile ? startDate.add(weeksOnPhones - 1, 'week') : date.endOf('month');
  return { startDate, endDate: getWeekPeriod(lastDay).endDate };
}

/** What a view shows of the calendar, or of the key events: those have months and a year without further weeks. */
export function extractRepeatableEventsStartAndEndDates(
  date: Dayjs,
  isMobile: boolean,
  isKeyEvents: boolean,
  view: CalendarView,
): CalendarPeriod {
  switch (view) {
    case CalendarView.Day:
      return getDayPeriod(date);
    case CalendarView.Week:
      return getWeekPeriod(date);
    case CalendarView.Year: {
      const { startDate: monthStart } = isKeyEvents ? getMonthPeriod(date) : getMonthGrid(date, isMobile);
      const { startDate, endDate } = getComingYear();
      return { startDate: monthStart.isBefore(startDate) ? monthStart : startDate, endDate };
    }
    default:
      return isKeyEvents ? getMonthPeriod(date) : getMonthGrid(date, isMobile);
  }
}

/** What ends as the period begins is not in it; what has no length is where it starts. */
export function touchesPeriod(
  { startTime, endTime }: Pick<CalendarEventFields, 'startTime' | 'endTime'>,
  period: CalendarEventsFilter,
) {
  return startTime <= period.endTime && (endTime > period.startTime || startTime >= period.startTime);
}

/** What a view asks the server for. */
export function getCalendarEventsFilter(date: Dayjs, view: CalendarView, isMobile: boolean) {
  const shown = view === CalendarView.Year ? CalendarView.Month : view;
  return toFilter(extractRepeatableEventsStartAndEndDates(date, isMobile, false, shown));
}

export function getKeyEventsPeriod(date: Dayjs, mode: KeyEventsViewMode) {
  return mode === KeyEventsViewMode.Board ? getMonthPeriod(date) : getComingYear();
}

export function getKeyEventsFilter(date: Dayjs, mode: KeyEventsViewMode) {
  return toFilter(getKeyEventsPeriod(date, mode));
}

function toFilter({ startDate, endDate }: CalendarPeriod) {
  return new CalendarEventsFilter({ startTime: startDate.unix(), endTime: endDate.unix() });
}
