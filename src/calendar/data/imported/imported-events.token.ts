import { StateToken } from '@ngxs/store';
import type { LoadedDateRange } from '../events/loaded-date-range';
import type { CalendarEventItem } from '~/core/models/calendar-event-item';
import type { CalendarEventOccurrence } from '~/core/models/calendar-event-occurrence';
import type { LoadStatus } from '~/core/store/load-status';

export interface CalendarGoogleEventsStateModel {
  /**
   * All Google events loaded so far. A repeating event is one item, plus one for each date that was changed or removed.
   */
  googleEvents: CalendarEventItem[];
  /** The events to show, with one item for each date of a repeating event. Some may lie outside the visible period. */
  googleEventsExt: CalendarEventOccurrence[];
  loadedDateRange: LoadedDateRange[] | null;
  /** Whether the events in the visible period are loaded, still loading, or failed to load. */
  status: LoadStatus;
}

export interface CalendarOutlookEventsStateModel {
  /** The events in the visible period. A repeating event has one item for each date. */
  outlookEventsExt: CalendarEventOccurrence[];
  status: LoadStatus;
}

export const GOOGLE_EVENTS_STATE = new StateToken<CalendarGoogleEventsStateModel>('calendarGoogleEventsState');
export const OUTLOOK_EVENTS_STATE = new StateToken<CalendarOutlookEventsStateModel>('calendarOutlookEventsState');
