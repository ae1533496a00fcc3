import { StateToken } from '@ngxs/store';
import type { CalendarTargetEvent } from './calendar-target-event';
import type { LoadedDateRange } from './loaded-date-range';
import type { CalendarEventItem } from '~/core/models/calendar-event-item';
import type { CalendarEventOccurrence } from '~/core/models/calendar-event-occurrence';

export interface CalendarEventsStateModel {
  /** All events loaded so far. A repeating event is one item, plus one for each date that was changed or removed. */
  events: CalendarEventItem[];
  /** The events to show, with one item for each date of a repeating event. Some may lie outside the visible period. */
  eventsExt: CalendarEventOccurrence[];
  isLoading: boolean;
  /** Whether the last attempt to load events failed. */
  hasFailed: boolean;
  loadedDateRange: LoadedDateRange[] | null;
  selectedCalendarEvent: CalendarEventOccurrence | null;
  targetEvent: CalendarTargetEvent | null;
}

export const CALENDAR_EVENTS_STATE = new StateToken<CalendarEventsStateModel>('calendarEventsState');
