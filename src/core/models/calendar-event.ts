import { Assign } from './assign';
import { CalendarEventItem } from './calendar-event-item';
import { TimeZone } from './time-zone';

/** An event with the people it is for. */
export class CalendarEvent extends CalendarEventItem {
  indexNumber?: number;
  assign?: Assign;
  timeZone?: TimeZone;

  constructor(record?: Partial<CalendarEvent>) {
    super(record);
    if (record?.assign) this.assign = new Assign(record.assign);
    if (record?.timeZone) this.timeZone = new TimeZone(record.timeZone);
  }
}
