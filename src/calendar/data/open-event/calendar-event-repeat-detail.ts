/** A weekday of a repeat rule. */
export interface RepeatDay {
  /** Sunday is 0. */
  day: number;
  /** Which one of the month; 0 stands for each. */
  ordinal: number | 'last';
}

/** What a screen needs to put a repeat rule into words. */
export interface CalendarEventRepeatDetail {
  freq: 'day' | 'week' | 'month' | 'year';
  repeatInterval: number;
  repeatDays: RepeatDay[];
  /** The event's own zone, when it has other weekdays than the reader's. */
  timeZone?: string;
  /** The last day, in unix seconds. */
  repeatUntilDate?: number;
  repeatCount?: number;
}
