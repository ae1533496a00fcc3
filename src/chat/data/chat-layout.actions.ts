export class SetChatExternal {
  static readonly type = '[Chat Layout] Set Chat External';
  constructor(readonly isExternal: boolean) {}
}

export class CloseSidenav {
  static readonly type = '[Chat Layout] Close sidenav';
}
