import { createSelector } from '@ngxs/store';
import { toWallEvent } from './events/wall-event';
import { getMonthView } from './month/month-view';
import { getDayView } from './time-grid/layout/day-view';
import { getWeekView } from './time-grid/layout/week-view';
import { getWeekPeriod } from '../data/calendar-periods';
import { CalendarSelectors } from '../data/calendar.selectors';
import { CalendarViewSelectors } from '../data/navigation/calendar-view.selectors';
import { MonthCellLayoutState } from '../data/navigation/month-cell-layout.state';
import dayjs, { type Dayjs } from '~/core/helpers/dayjs';
import { PlatformSelectors } from '~/core/layout/platform.selectors';

const events = createSelector([CalendarSelectors.calendarEvents], occurrences => occurrences.map(toWallEvent));

/** What the grids draw of the selected date's day, week or month. */
export class GridSelectors {
  // Moments, since those of one day or week are equal: another date within it leaves the view as it is.
  static readonly day = firstMoment(date => date.startOf('day'));
  static readonly week = firstMoment(date => getWeekPeriod(date).startDate);
  private static readonly month = firstMoment(date => date.startOf('month'));

  static readonly dayView = createSelector([events, GridSelectors.day], (events, day) =>
    getDayView(events, dayjs(day)),
  );
  static readonly weekView = createSelector([events, GridSelectors.week], (events, week) =>
    getWeekView(events, dayjs(week)),
  );
  /** It stays empty until its height is known: days would be filled twice. */
  static readonly monthView = createSelector(
    [events, GridSelectors.month, PlatformSelectors.isMobile, MonthCellLayoutState.calendarHeight],
    (events, month, isMobile, height) => getMonthView(isMobile || height ? events : [], dayjs(month), isMobile, height),
  );
}

function firstMoment(startOf: (date: Dayjs) => Dayjs) {
  return createSelector([CalendarViewSelectors.selectedDate], date => startOf(date).valueOf());
}
