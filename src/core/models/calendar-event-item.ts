import type { CalendarEventType } from '~/core/enums/calendar';
import type { EventOverrideStatus } from '~/core/enums/calendar';
import { NamedEntity } from './named-entity';

export class CalendarEventItem extends NamedEntity {
  /** Unix seconds, like all times here. */
  startTime!: number;
  endTime!: number;
  color?: string;
  notes?: string;
  type!: CalendarEventType;
  isAllDay!: boolean;
  isEnabledChat?: boolean;
  isEnabledVideoCalls?: boolean;
  location?: string;
  personId!: number;
  calendarId?: number;
  untilTime?: number;
  recurrenceRule?: string;
  recurrenceEventId?: number;
  originalStartTime?: number;
  eventOverrideStatus?: EventOverrideStatus;
  recurrenceRemoteId?: string;
  remoteId?: string;
  assignedCount?: number;
  attendingCount?: number;
  attendingStatus?: number;
  calendarEventDataId?: number;
  timeZoneId?: number;
  updateTime?: number;

  constructor(record?: Partial<CalendarEventItem>) {
    super(record);
  }
}
