import type { CalendarView, KeyEventsViewMode } from '~/core/enums/calendar';
import type { Dayjs } from '~/core/helpers/dayjs';

export class ChangeNavigationBarMode {
  static readonly type = '[Calendar navigation bar] Change navigation bar mode';
}

export class SetSelectedDate {
  static readonly type = '[Calendar navigation bar] Set selected date';
  constructor(readonly date: Dayjs) {}
}

export class SetCurrentCalendarViewMode {
  static readonly type = '[Calendar navigation bar] Set current calendar view mode';
  constructor(readonly currentCalendarViewMode: CalendarView) {}
}

export class SetKeyEventsViewMode {
  static readonly type = '[Calendar navigation bar] Set key events view mode';
  constructor(readonly keyEventsViewMode: KeyEventsViewMode) {}
}

export class ChangeKeyEventsViewMode {
  static readonly type = '[Calendar navigation bar] Change key events view mode';
}

export class UpdateSelectedDate {
  static readonly type = '[Calendar navigation bar] Update selected date';
  constructor(readonly date: Date | Dayjs) {}
}

/** Moves the selected date by `value` days, weeks or months, depending on the view. A negative value goes back. */
export class ChangeDatePeriod {
  static readonly type = '[Calendar navigation bar] Change date period';
  constructor(readonly value: number) {}
}

export class PeriodChanging {
  static readonly type = '[Calendar navigation bar] period changing';
  constructor(readonly isPeriodChanging: boolean) {}
}

export class CalendarNavigationBarSwipe {
  static readonly type = '[Calendar navigation bar] swipe';
  constructor(
    /** -1 for a swipe to the left, which shows the next day, week or month. */
    readonly swipeDirection: -1 | 1,
  ) {}
}
