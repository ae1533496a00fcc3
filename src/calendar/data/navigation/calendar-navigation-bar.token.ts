import { StateToken } from '@ngxs/store';
import type { CalendarView, KeyEventsViewMode } from '~/core/enums/calendar';
import type { Dayjs } from '~/core/helpers/dayjs';

export interface CalendarNavigationBarStateModel {
  currentCalendarViewMode: CalendarView;
  currentViewIcon: string;
  currentViewLabel: string;
  /** A press on an arrow is dropped until the period has loaded. */
  isPeriodChanging: boolean;
  keyEventsViewMode: KeyEventsViewMode;
  /** The views are built around it. */
  selectedDate: Dayjs;
}

export const CALENDAR_NAVIGATION_BAR_STATE = new StateToken<CalendarNavigationBarStateModel>(
  'calendarNavigationBarState',
);
