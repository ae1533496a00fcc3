import type { CalendarEventType } from '~/core/enums/calendar';

export class CalendarEventsFilter {
  /** Unix seconds. */
  startTime!: number;
  endTime!: number;
  eventTypes?: CalendarEventType[];

  constructor(record?: Partial<CalendarEventsFilter>) {
    Object.assign(this, record);
  }
}
