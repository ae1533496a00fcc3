import { createPropertySelectors } from '@ngxs/store';
import { CALENDAR_BASE_LAYOUT_STATE, type CalendarBaseLayoutStateModel } from './calendar-base-layout.token';

const slice = createPropertySelectors<CalendarBaseLayoutStateModel>(CALENDAR_BASE_LAYOUT_STATE);

export class CalendarBaseLayoutSelectors {
  static readonly calendarBaseViewMode = slice.calendarBaseViewMode;
}
