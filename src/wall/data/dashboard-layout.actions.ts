export class SetDashboardEditorToolbarVisible {
  static readonly type = '[Dashboard] Set dashboard editor toolbar visible';
  constructor(readonly payload: boolean) {}
}

export class SetCanSaveFlag {
  static readonly type = '[Dashboard] Set can save flag';
  constructor(readonly payload: boolean) {}
}
