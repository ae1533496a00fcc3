export class ChangeSearchTerm {
  static readonly type = '[Calendar] Change search term';
  constructor(readonly searchTerm: string) {}
}

export class SetSideMenuCollapsed {
  static readonly type = '[Calendar] Set side menu collapsed';
  constructor(readonly isCollapsed: boolean) {}
}
