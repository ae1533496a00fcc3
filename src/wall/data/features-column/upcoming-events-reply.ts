import type { CalendarEventItem } from '~/core/models/calendar-event-item';

export interface UpcomingEventsReply {
  /** The team whose events these are. */
  programId: number;
  upcomingEvents: CalendarEventItem[];
}
