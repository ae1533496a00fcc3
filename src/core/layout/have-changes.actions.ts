export class SetIsEditComponent {
  static readonly type = '[HaveChanges] Set is edit component';
  constructor(readonly payload: boolean) {}
}

export class SetRequestedTeamId {
  static readonly type = '[HaveChanges] Set requested team id';
  constructor(readonly payload: number | null) {}
}

export class SetupIsHaveChanges {
  static readonly type = '[HaveChanges] Setup is have changes';
  constructor(readonly payload: boolean) {}
}

export class SetIsDisableGuard {
  static readonly type = '[HaveChanges] Set is disable guard';
  constructor(readonly payload: boolean) {}
}
