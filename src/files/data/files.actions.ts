import type { FileEntry } from './file-entry';
import type { FilesAccess } from './files.enums';
import type { Sort } from '@angular/material/sort';
import type { LibraryFileSharing } from '~/core/models/library-file-sharing';
import type { SearchRequest } from '~/core/models/search-request';

export class LoadFiles {
  static readonly type = '[Files] Load files';
}

export class LoadRecentFiles {
  static readonly type = '[Files] Load recent files';
}

export class SaveRecentFiles {
  static readonly type = '[Files] Save recent files';
  constructor(readonly ids: number[]) {}
}

export class UpdateRecentFilesPositionAfterChanges {
  static readonly type = '[Files] Update recent files position after changes';
  constructor(readonly fileIds: number[]) {}
}

export class LazyLoadingFiles {
  static readonly type = '[Files] Lazy loading files';
}

export class LazyLoadingFilesToLimit {
  static readonly type = '[Files] Lazy loading files to limit';
}

export class LazyLoadingChunksFilesByCustomProvidedQuery {
  static readonly type = '[Files] Lazy loading chunks files by custom provided query';
  constructor(readonly payload: SearchRequest) {}
}

export class RenameFile {
  static readonly type = '[Files] Rename file';
  constructor(readonly payload: Pick<FileEntry, 'id' | 'name'>) {}
}

export class CopiedFilesInCurrentFolder {
  static readonly type = '[Files] Copied files in current folder';
  constructor(readonly payload: FileEntry[]) {}
}

export class UploadedFile {
  static readonly type = '[Upload] Uploaded file';
  constructor(
    readonly fileId: number,
    readonly uuid: string,
  ) {}
}

export class UploadedRecentFile {
  static readonly type = '[Upload] Uploaded recent file';
  constructor(
    readonly fileId: number,
    readonly uuid: string,
  ) {}
}

export class UploadedFileToCurrentFolder {
  static readonly type = '[Files] Uploaded file to current folder';
  constructor(readonly payload: FileEntry) {}
}

export class UpdateVideoStatus {
  static readonly type = '[Files] Update video status';
  constructor(readonly payload: number) {}
}

export class UpdateSharingStatus {
  static readonly type = '[Files] Update sharing status';
  constructor(readonly sharedAssign: LibraryFileSharing) {}
}

export class FilesUnshare {
  static readonly type = '[Files] Unshare';
  constructor(readonly ids: number[]) {}
}

export class FilesReset {
  static readonly type = '[Files] Reset';
}

export class GetSharedWithMeFilesCount {
  static readonly type = '[Files] Get shared with me files count';
}

export class GetFilesCount {
  static readonly type = '[Files] Get files count';
  constructor(readonly access: FilesAccess) {}
}

export class SortListFiles {
  static readonly type = '[Files] Sort list files';
  constructor(readonly sort: Sort) {}
}
