export class GetApplicationVersion {
  static readonly type = '[Application Version] Get application version';
}

export class CloseRefreshPageDialog {
  static readonly type = '[Application Version] Close refresh page dialog';
}
