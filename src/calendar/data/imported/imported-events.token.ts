import { StateToken } from '@ngxs/store';
import type { LoadedDateRange } from '../events/loaded-date-range';
import type { CalendarEventItem } from '~/core/models/calendar-event-item';
import type { CalendarEventOccurrence } from '~/core/models/calendar-event-occurrence';
import type { LoadStatus } from '~/core/store/load-status';

export interface CalendarGoogleEventsStateModel {
  /** As the server keeps them, of every period that was looked at. */
  googleEvents: CalendarEventItem[];
  /** What the period on the screen shows of them. */
  googleEventsExt: CalendarEventOccurrence[];
  loadedDateRange: LoadedDateRange[] | null;
  /** Of the period on the screen. */
  status: LoadStatus;
}

export interface CalendarOutlookEventsStateModel {
  /** Of the period on the screen; the server has worked out the dates of its series. */
  outlookEventsExt: CalendarEventOccurrence[];
  status: LoadStatus;
}

export const GOOGLE_EVENTS_STATE = new StateToken<CalendarGoogleEventsStateModel>('calendarGoogleEventsState');
export const OUTLOOK_EVENTS_STATE = new StateToken<CalendarOutlookEventsStateModel>('calendarOutlookEventsState');
