import { StateToken } from '@ngxs/store';
import type { CalendarKind } from '~/core/enums/calendar';

export interface CalendarBaseLayoutStateModel {
  /** Which page is open: "Calendar" or "Key events". */
  calendarBaseViewMode: CalendarKind;
}

export const CALENDAR_BASE_LAYOUT_STATE = new StateToken<CalendarBaseLayoutStateModel>('calendarBaseLayoutState');
