export class CloseHelp {
  static readonly type = '[HelpPanel] Close help';
}

export class OpenHelp {
  static readonly type = '[HelpPanel] Open help';
}
