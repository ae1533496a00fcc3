import type { CalendarKind } from '~/core/enums/calendar';

export class SetCalendarBaseViewMode {
  static readonly type = '[Calendar Base Layout] Set calendar base view mode';
  constructor(readonly calendarBaseViewMode: CalendarKind) {}
}

export class SetCalendarBaseViewModeAndGetData {
  static readonly type = '[Calendar Base Layout] Set calendar base view mode and get data';
}

export class SetKeyEventsBaseViewModeAndGetData {
  static readonly type = '[Calendar Base Layout] Set key events base view mode and get data';
}
