import type { LibraryFileSharing } from '~/core/models/library-file-sharing';
import type { FileEntry } from '~/files/data/file-entry';

export class LoadEntriesForBreadcrumbs {
  static readonly type = '[Folders] Load entries for breadcrumbs';
}

export class FoldersResetBreadcrumbs {
  static readonly type = '[Folders] Reset breadcrumbs';
}

export class ResetFolders {
  static readonly type = '[Folders] Reset folders';
}

export class SelectedFolder {
  static readonly type = '[Folders] Selected folder';
  constructor(readonly payload: { folderId: number | null; topFolderId?: number | null }) {}
}

export class LoadFolders {
  static readonly type = '[Folders] Load folders';
}

export class LoadRecentFolders {
  static readonly type = '[Folders] Load recent folders';
}

export class LoadAllFolders {
  static readonly type = '[Folders] Load all folders';
}

export class UpdatePositionOfRecentFoldersAfterChanges {
  static readonly type = '[Folders] Update position of recent folders after changes';
  constructor(readonly ids: number[]) {}
}

export class CreateFolder {
  static readonly type = '[Folders] Create folder';
  constructor(readonly payload: Pick<FileEntry, 'name' | 'directoryId'>) {}
}

export class RenameFolder {
  static readonly type = '[Folders] Rename folder';
  constructor(readonly payload: Pick<FileEntry, 'id' | 'name'>) {}
}

export class CopiedFoldersIntoCurrentFolder {
  static readonly type = '[Folders] Copied folders into current folder';
  constructor(readonly payload: FileEntry[]) {}
}

/** Contains the folders that were created for an uploaded folder tree, and the guids of its top folders. */
export class CreatedFoldersSuccessfully {
  static readonly type = '[Folders] Created folders successfully';
  constructor(
    readonly payload: FileEntry[],
    readonly rootFolderUuids: string[],
  ) {}
}

export class UploadedFileToFolderSuccessfully {
  static readonly type = '[Folders] Uploaded file to folder successfully';
  constructor(readonly payload: FileEntry) {}
}

export class FoldersUpdateSharingStatus {
  static readonly type = '[Folders] Update sharing status';
  constructor(readonly sharedAssign: LibraryFileSharing) {}
}

export class FoldersUnshare {
  static readonly type = '[Folders] Unshare';
  constructor(readonly ids: number[]) {}
}
