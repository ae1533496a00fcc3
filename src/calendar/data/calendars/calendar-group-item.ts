import type { CalendarType } from '~/core/enums/calendar';
import { Calendar } from '~/core/models/calendar';

/** A calendar in the side menu. */
export class CalendarGroupItem extends Calendar {
  isImporting!: boolean;
  /** Unix seconds. */
  lastImportDate!: number;
  calendarName!: string;

  constructor(record?: Partial<CalendarGroupItem>) {
    super(record);
  }
}

export interface CalendarTypeGroup {
  calendarType: CalendarType;
  calendars: Calendar[];
}
