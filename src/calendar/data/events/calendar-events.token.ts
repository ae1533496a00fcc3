import { StateToken } from '@ngxs/store';
import type { CalendarTargetEvent } from './calendar-target-event';
import type { LoadedDateRange } from './loaded-date-range';
import type { CalendarEventItem } from '~/core/models/calendar-event-item';
import type { CalendarEventOccurrence } from '~/core/models/calendar-event-occurrence';

export interface CalendarEventsStateModel {
  /** What the server keeps, for every period that was looked at: events, series and their changed dates. */
  events: CalendarEventItem[];
  /** What the period on the screen shows of them. */
  eventsExt: CalendarEventOccurrence[];
  isLoading: boolean;
  /** The last load of a period failed. */
  hasFailed: boolean;
  loadedDateRange: LoadedDateRange[] | null;
  selectedCalendarEvent: CalendarEventOccurrence | null;
  targetEvent: CalendarTargetEvent | null;
}

export const CALENDAR_EVENTS_STATE = new StateToken<CalendarEventsStateModel>('calendarEventsState');
