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

/** Where a calendar's events are kept. */
export enum CalendarType {
  Google = 0,
  Microsoft = 1,
  System = 2,
}

/** Somebody's answer to an event's poll. */
export enum AttendingStatus {
  NoPoll = 0,
  InProgress = 1,
  Accepted = 2,
  Declined = 3,
}

export enum RepeatEnds {
  Never = 0,
  On = 1,
  After = 2,
}

export enum RepeatUnit {
  Day = 0,
  Week = 1,
  Month = 2,
  Year = 3,
}

/** How a monthly rule picks its day. */
export enum MonthlyRepeatType {
  /** The start's day of the month. */
  OnDate = 0,
  /** The start's weekday, counted from the beginning of the month. */
  OnCount = 1,
  OnLastDate = 2,
}
