/** Sets the height of the month view, in pixels. */
export class SetCalendarHeight {
  static readonly type = '[Month cell layout] Set calendar height';
  constructor(readonly height: number) {}
}
