export class EnterCreatingMode {
  static readonly type = '[SecondaryMenu] Enter creating mode';
}

export class ExitCreatingMode {
  static readonly type = '[SecondaryMenu] Exit creating mode';
}
