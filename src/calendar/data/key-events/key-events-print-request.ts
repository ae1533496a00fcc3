import type { KeyEventsLastView } from './key-events.enums';
import type { CalendarEventOccurrence } from '~/core/models/calendar-event-occurrence';

/** The first and the last day to print, in unix seconds. Both are null to print the visible period. */
export interface KeyEventsDates {
  startDate: number | null;
  endDate: number | null;
}

export interface KeyEventsPrintRequest {
  /** The user's current UTC offset in minutes, for example 60 for UTC+1. The server adds it to every time. */
  localTime: number;
  viewType: KeyEventsLastView;
  calendarEvents: CalendarEventOccurrence[];
  /** Unix seconds. */
  startTime: number;
  endTime: number;
}
