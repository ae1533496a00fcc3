import { getWeekPeriod } from './calendar-periods';
import { CalendarView } from '~/core/enums/calendar';
import type { Dayjs } from '~/core/helpers/dayjs';
import { formatDate } from '~/core/pipes/format-date';

export const dayViewTitlePattern = 'dddd MMMM D, YYYY';
export const monthYearViewTitlePattern = 'MMMM YYYY';

/** Returns the title between the arrows of the navigation bar, for example "January 2024". */
export function getCurrentTitle(view: CalendarView, date: Dayjs) {
  if (view === CalendarView.Day) return formatDate(date, dayViewTitlePattern);
  if (view !== CalendarView.Week) return getCurrentMonthTitle(date);
  const { startDate, endDate } = getWeekPeriod(date);
  return `${formatDate(startDate, 'MMMM D')} - ${formatDate(endDate, 'MMMM D, YYYY')}`;
}

export function getCurrentMonthTitle(date: Dayjs) {
  return formatDate(date, monthYearViewTitlePattern);
}

export function getCurrentViewNavigationBarIcon(view: CalendarView) {
  if (view === CalendarView.Week) return 'view_week';
  return view === CalendarView.Day ? 'view_day' : 'view_module';
}
