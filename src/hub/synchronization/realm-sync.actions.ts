/** Hands a call on to the phone's own side. */
export class RealmSyncExecute {
  static readonly type = '[RealmSync] Execute';
  constructor(
    readonly type: string,
    readonly args?: unknown,
  ) {}
}
