/** Where a person signs in to the account whose calendars they add. */
export interface CalendarRedirectionModel {
  redirectUri: string;
  /** The temporary calendar that stands for this sign-in. */
  calendarId: number;
}
