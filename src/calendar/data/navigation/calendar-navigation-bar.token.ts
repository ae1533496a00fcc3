import { StateToken } from '@ngxs/store';
import type { CalendarView, KeyEventsViewMode } from '~/core/enums/calendar';
import type { Dayjs } from '~/core/helpers/dayjs';

export interface CalendarNavigationBarStateModel {
  currentCalendarViewMode: CalendarView;
  currentViewIcon: string;
  currentViewLabel: string;
  /** True while a new period is loading. Clicks on the arrows are ignored then. */
  isPeriodChanging: boolean;
  keyEventsViewMode: KeyEventsViewMode;
  /** The calendar shows the day, week or month that contains this date. */
  selectedDate: Dayjs;
}

export const CALENDAR_NAVIGATION_BAR_STATE = new StateToken<CalendarNavigationBarStateModel>(
  'calendarNavigationBarState',
);
