import type { LibraryFileSharing } from '~/core/models/library-file-sharing';

export class LoadSharing {
  static readonly type = '[Library Sharing] Load sharing';
  constructor(readonly payload: number) {}
}

/** Saves who may view and edit the entry in the share sheet. Requires that `LoadSharing` has loaded this entry. */
export class UpdateSharing {
  static readonly type = '[Library Sharing] Update sharing';
  constructor(readonly payload: LibraryFileSharing) {}
}

export class UnshareEntries {
  static readonly type = '[Library Sharing] Unshare entries';
  constructor(readonly payload: number[]) {}
}
