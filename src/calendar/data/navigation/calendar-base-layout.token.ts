import { StateToken } from '@ngxs/store';
import type { CalendarKind } from '~/core/enums/calendar';

export interface CalendarBaseLayoutStateModel {
  /** Which of the two is shown: the calendar or the key events. */
  calendarBaseViewMode: CalendarKind;
}

export const CALENDAR_BASE_LAYOUT_STATE = new StateToken<CalendarBaseLayoutStateModel>('calendarBaseLayoutState');
