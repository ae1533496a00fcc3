/** Segments below `/zel/calendar`. */
export enum CalendarRouteSegment {
  KeyEvent = 'key-event',
  Calendar = 'calendar',
  EditEvent = 'edit-event',
  Duplicate = 'duplicate',
}
