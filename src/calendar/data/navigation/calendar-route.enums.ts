/** URL segments that follow `/zel/calendar`. */
export enum CalendarRouteSegment {
  KeyEvent = 'key-event',
  Calendar = 'calendar',
  EditEvent = 'edit-event',
  Duplicate = 'duplicate',
}
