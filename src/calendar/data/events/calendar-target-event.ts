/** An event whose details the calendar page will open, for example after it was saved. */
export interface CalendarTargetEvent {
  viewedEventId: number | null;
  /** Id of an imported event in its Google or Outlook calendar. */
  externalEventId: string | null;
  /** Start of the event in unix seconds. For a repeating event, the start on the date to open. */
  viewedDate: number;
  calendarId: number | null;
}
