export enum CalendarKind {
  Calendar = 1,
  KeyEvents = 2,
}

export enum CalendarEventType {
  Private = 1,
  KeyEvent = 2,
}

export enum CalendarView {
  Day = 0,
  Week = 1,
  Month = 2,
  Year = 3,
}

/** How an occurrence overrides its series. */
export enum EventOverrideStatus {
  None = 0,
  Edit = 1,
  Remove = 2,
  RemoveAndHide = 3,
}

export enum EventDateFormatKind {
  Day = 1,
  Time = 2,
  ShortDay = 3,
  ShortTime = 4,
}

export enum KeyEventsViewMode {
  Board = 1,
  List = 2,
}

export enum ReminderUnit {
  Minute = 0,
  Hour = 1,
  Day = 2,
  Week = 3,
}
