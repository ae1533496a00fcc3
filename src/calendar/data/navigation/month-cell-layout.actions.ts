/** Pixels, like the next one. */
export class SetCalendarHeight {
  static readonly type = '[Month cell layout] Set calendar height';
  constructor(readonly height: number) {}
}

export class SetNumberOfEventsInCell {
  static readonly type = '[Month cell layout] Set number of events in cell';
  constructor(readonly cellHeight: number) {}
}
