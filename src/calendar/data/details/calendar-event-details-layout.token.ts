import { StateToken } from '@ngxs/store';
import type { CalendarEventDetailsStep } from './calendar-event-details.enums';

/** The sheet with a key event's details. */
export interface CalendarEventDetailsLayoutStateModel {
  activeStep: CalendarEventDetailsStep;
  /** The date that it was opened for. */
  eventId: number | null;
  /** Unix seconds. */
  eventStartTime: number | null;
}

export const EVENT_DETAILS_LAYOUT_STATE = new StateToken<CalendarEventDetailsLayoutStateModel>(
  'calendarEventDetailsLayoutState',
);
