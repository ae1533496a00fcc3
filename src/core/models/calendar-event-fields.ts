import { BaseTimedEntity } from './base-timed-entity';
import type { AttendingStatus, CalendarEventType, EventOverrideStatus } from '~/core/enums/calendar';

/** What an event has in every list and by itself. All times are unix seconds. */
export class CalendarEventFields extends BaseTimedEntity {
  startTime!: number;
  endTime!: number;
  color?: string;
  notes?: string;
  type!: CalendarEventType;
  isAllDay!: boolean;
  isEnabledChat?: boolean;
  isEnabledVideoCalls?: boolean;
  location?: string;
  /** The owner. */
  personId!: number;
  calendarId?: number;
  /** The end of a series; none when it never ends. */
  untilTime?: number | null;
  /** RFC 5545; empty when the event doesn't repeat. */
  recurrenceRule?: string;
  /** On a changed or removed date: its series, and the start that the date had. */
  recurrenceEventId?: number;
  originalStartTime?: number;
  eventOverrideStatus?: EventOverrideStatus;
  /** Ids of the outside calendar from which the event was imported. */
  recurrenceRemoteId?: string;
  remoteId?: string;
  assignedCount?: number;
  attendingCount?: number;
  /** The reader's own answer. */
  attendingStatus?: AttendingStatus;
  /** The reader's record among the answers. */
  calendarEventDataId?: number;
  timeZoneId?: number;
}
