import { Assign } from './assign';
import { CalendarEventFields } from './calendar-event-fields';
import { TimeZone } from './time-zone';
import type { RepeatEnds } from '~/core/enums/calendar';

/** Somebody from outside, invited by email. */
export interface ExternalUser {
  email: string;
}

/** An event by itself, with the people it is for. */
export class CalendarEvent extends CalendarEventFields {
  title!: string;
  assign?: Assign;
  timeZone?: TimeZone;
  isEnabledTimeZone?: boolean;
  /** The schedule's sub-events that are made with it. */
  itineraryEvents?: CalendarEvent[] | null;
  externalUsers?: ExternalUser[];
  /** Free text. */
  eventType?: string;
  eventGameId?: number | null;
  needAvailabilityResponse?: boolean;
  endType?: RepeatEnds;
  /** Seconds before the start. */
  reminderTime?: number | null;

  constructor(record?: Partial<CalendarEvent>) {
    super(record);
    if (record?.assign) this.assign = new Assign(record.assign);
    if (record?.timeZone) this.timeZone = new TimeZone(record.timeZone);
  }
}
