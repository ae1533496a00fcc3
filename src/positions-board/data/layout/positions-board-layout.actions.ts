export class PositionsBoardLayoutSwitchMode {
  static readonly type = '[PositionsBoardLayout] Switch mode';
}
