import { StateToken } from '@ngxs/store';
import type { CalendarEventDetailsStep } from './calendar-event-details.enums';

/** State of the sheet that shows the details of an event on the page "Key events". */
export interface CalendarEventDetailsLayoutStateModel {
  activeStep: CalendarEventDetailsStep;
  /** Id of the event whose details are open, or null. */
  eventId: number | null;
  /** Start of the open event in unix seconds. For a repeating event, the start on the selected date. */
  eventStartTime: number | null;
}

export const EVENT_DETAILS_LAYOUT_STATE = new StateToken<CalendarEventDetailsLayoutStateModel>(
  'calendarEventDetailsLayoutState',
);
