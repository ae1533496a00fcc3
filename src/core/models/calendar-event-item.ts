import { CalendarEventFields } from './calendar-event-fields';

/** An event as lists carry it. */
export class CalendarEventItem extends CalendarEventFields {
  name!: string;

  constructor(record?: Partial<CalendarEventItem>) {
    super(record);
  }
}
