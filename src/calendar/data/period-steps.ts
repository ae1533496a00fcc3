import { getDayPeriod, getMonthPeriod, getWeekPeriod } from './calendar-periods';
import { CalendarView } from '~/core/enums/calendar';
import type { Dayjs } from '~/core/helpers/dayjs';

/** Returns the date that a swipe selects: `step` days, weeks or months earlier, or later if `step` is negative. */
export function onSwipe(view: CalendarView, step: number, date: Dayjs) {
  if (view === CalendarView.Week) return date.subtract(step, 'week');
  return date.subtract(step, view === CalendarView.Day ? 'day' : 'month');
}

/** Returns the date that a click on an arrow selects: another day, or the first day of another week or month. */
export function changePeriod(step: number, view: CalendarView, date: Dayjs) {
  switch (view) {
    case CalendarView.Month:
      return changePeriodByMonth(step, date);
    case CalendarView.Week:
      return getWeekPeriod(date.add(step, 'week')).startDate;
    case CalendarView.Day:
      return date.add(step, 'day');
    default:
      return date;
  }
}

export function changePeriodByMonth(step: number, date: Dayjs) {
  return date.startOf('month').add(step, 'month');
}

/** Whether the calendar must show another day, week or month for the new date. */
export function checkSelectedDate(newDate: Dayjs, view: CalendarView, oldDate: Dayjs) {
  const period = {
    [CalendarView.Day]: getDayPeriod,
    [CalendarView.Week]: getWeekPeriod,
    [CalendarView.Month]: getMonthPeriod,
  };
  if (view === CalendarView.Year) return false;
  const startOf = (date: Dayjs) => period[view](date).startDate.valueOf();
  return startOf(newDate) !== startOf(oldDate);
}
