import type { KeyEventsLastView } from './key-events.enums';
import type { CalendarEventOccurrence } from '~/core/models/calendar-event-occurrence';

/** The days to be printed, in unix seconds; both are missing for the period on the screen. */
export interface KeyEventsDates {
  startDate: number | null;
  endDate: number | null;
}

export interface KeyEventsPrintRequest {
  /** Minutes east of UTC, which the server adds to every time. */
  localTime: number;
  viewType: KeyEventsLastView;
  calendarEvents: CalendarEventOccurrence[];
  /** Unix seconds. */
  startTime: number;
  endTime: number;
}
