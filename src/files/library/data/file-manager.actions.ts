import type { EntryTag } from '~/files/data/entry-tag';
import type { FileEntry } from '~/files/data/file-entry';
import type { FileManagerMode } from '~/files/data/files.enums';
import type { EntriesMove } from '~/files/data/library-file-api.service';

export class SetFileManagerMode {
  static readonly type = '[File-manager] Set file manager mode';
  constructor(readonly payload: FileManagerMode) {}
}

/** Between grid and list. */
export class SwitchMode {
  static readonly type = '[FileManager] Switch mode';
}

export class SetLoadingState {
  static readonly type = '[FileManager] Set loading state';
  constructor(readonly payload: boolean) {}
}

export class CheckTheNeedToDisplayEmptyState {
  static readonly type = '[FileManager] Check the need to display empty state';
}

export class DuplicateEntries {
  static readonly type = '[FileManager] Duplicate entries';
  constructor(readonly entryIds: number[]) {}
}

export class MoveEntries {
  static readonly type = '[FileManager] Move entries';
  constructor(readonly payload: EntriesMove) {}
}

/** `entries` are the listed ones among them, as they were before the move. */
export class MovedEntries {
  static readonly type = '[FileManager] Moved entries';
  constructor(
    readonly payload: EntriesMove,
    readonly entries: FileEntry[] = [],
  ) {}
}

export class DeleteEntries {
  static readonly type = '[FileManager] Delete entries';
  constructor(readonly payload: number[]) {}
}

/** `entries` are the listed ones among them. */
export class DeletedEntries {
  static readonly type = '[FileManager] Deleted entries';
  constructor(
    readonly payload: number[],
    readonly entries: FileEntry[] = [],
  ) {}
}

/** Their deletion has failed. */
export class RestoreEntries {
  static readonly type = '[FileManager] Restore entries';
  constructor(readonly payload: number[]) {}
}

/** A translated text; it becomes a toast whatever screen is open. */
export class FileManagerSetError {
  static readonly type = '[FileManager] Set error';
  constructor(readonly payload: string) {}
}

/** A translated text, for the open screen to show. */
export class FileManagerSuccessResult {
  static readonly type = '[FileManager] Success result';
  constructor(readonly payload: string) {}
}

export class AddTagIdToEntry {
  static readonly type = '[Folders] Add TagId to entry';
  constructor(
    readonly entryId: number,
    readonly tag: EntryTag,
  ) {}
}

export class RemoveTagIdFromEntry {
  static readonly type = '[Folders] Remove TagId from entry';
  constructor(
    readonly entryId: number,
    readonly tagId: number,
  ) {}
}

/** What is listed stays until the reply, and for good when none comes. */
export class RenewListing {
  static readonly type = '[FileManager] Renew listing';
}
