import { StateToken } from '@ngxs/store';
import type { CalendarEventDetailsStep } from './calendar-event-details.enums';

/** State of the sheet in which a key event is shown and edited. */
export interface CalendarEventDetailsLayoutStateModel {
  activeStep: CalendarEventDetailsStep;
  /** Id of the key event whose details are open; null if none are open. */
  eventId: number | null;
  /** Start of the open occurrence, in unix seconds. */
  eventStartTime: number | null;
}

export const EVENT_DETAILS_LAYOUT_STATE = new StateToken<CalendarEventDetailsLayoutStateModel>(
  'calendarEventDetailsLayoutState',
);
