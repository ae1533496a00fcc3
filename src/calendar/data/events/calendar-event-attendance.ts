import type { AttendingStatus } from '~/core/enums/calendar';
import { BaseTimedEntity } from '~/core/models/base-timed-entity';

/** One person's answer to an event's poll, as it is sent and as it is listed. */
export class CalendarEventAttendance extends BaseTimedEntity {
  calendarEventId!: number;
  attendingStatus!: AttendingStatus;
  /** How many had accepted before the answer. */
  attendingCount!: number;
  calendarEventDataId?: number;
  personId?: number;
  name?: string;
  photo?: string | null;

  constructor(record?: Partial<CalendarEventAttendance>) {
    super(record);
  }
}
