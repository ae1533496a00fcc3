/** The event to which a link leads. */
export interface CalendarTargetEvent {
  viewedEventId: number | null;
  /** The remote id of an imported one. */
  externalEventId: string | null;
  /** The start of the wanted date, in unix seconds. */
  viewedDate: number;
  calendarId: number | null;
}
