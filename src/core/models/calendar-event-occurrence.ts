import { CalendarEventItem } from './calendar-event-item';

export class CalendarEventOccurrence extends CalendarEventItem {
  isOwned!: boolean;
  /** Counts from 1. */
  index!: number;

  constructor(record?: Partial<CalendarEventOccurrence>) {
    super(record);
  }
}
