import { StateToken } from '@ngxs/store';
import type { UploadFileStatus } from './upload-file-status';
import type { FileKind } from '~/core/enums/files';
import type { LibraryFileSharing } from '~/core/models/library-file-sharing';
import type { NamedEntity } from '~/core/models/named-entity';
import type { LoadStatus } from '~/core/store/load-status';
import type { FileActivity } from '~/files/data/file-activity';
import type { FileEntry } from '~/files/data/file-entry';
import type { FileManagerMode, FileManagerViewMode } from '~/files/data/files.enums';
import type { UploadingFile } from '~/files/data/uploading-file';

// The library's slices read each other through these tokens, so that none has to import another.

export type Direction = 'asc' | 'desc';
export type ListingStatus = 'unasked' | LoadStatus;

export interface FileManagerLayoutStateModel {
  fileManagerMode: FileManagerMode;
}

export interface FilemanagerStateModel {
  mode: FileManagerViewMode;
  /** A folder is being opened, or its breadcrumbs are loading. */
  isLoading: boolean;
  /** Nothing is shared with the person, and that is what they look at. */
  showEmptyState: boolean;
}

export interface LibraryFilesStateModel {
  files: FileEntry[];
  /** Uploads that sort after the loaded pages; they stand at the end until a page brings them in. */
  last: FileEntry[];
  sharedFilesCount: number;
  /** The server's count for the open folder. */
  filesCount: number;
  isLazyLoading: boolean;
  isLastFileLoaded: boolean;
  isNextPageFailed: boolean;
  /** Of the first page. */
  status: ListingStatus;
}

export interface LibraryFilter {
  /** Null at the top. */
  folderId: number | null;
  limit: number;
  fileEntryTypes: FileKind[];
  /** What a screen allows while no kind is chosen. */
  defaultFileEntryTypes: FileKind[];
  listSort: string;
  listDirection: Direction;
  gridFileSort: string;
  gridFileDirection: Direction;
  gridFolderSort: string;
  gridFolderDirection: Direction;
  query: string;
}

export interface LibraryFoldersStateModel {
  breadcrumbs: NamedEntity[];
  folders: FileEntry[];
  /** Every folder within reach, for the move dialog. */
  allFolders: FileEntry[];
  selectedFolderId?: number | null;
  /** The shared folder at which the trail begins. */
  topFolderId: number | null;
  status: ListingStatus;
}

export interface LibraryUploadStateModel {
  /** Those that wait, the next one first. */
  files: UploadingFile[];
  fileStatuses: UploadFileStatus[];
  isUploading: boolean;
  isShowUploadingContainer: boolean;
}

export interface FileEntryDetailsStateModel {
  opened: boolean;
  entryDetailsId: number | null;
  /** Every tag of the library. */
  tags: NamedEntity[];
  fileSharing: LibraryFileSharing | null;
  activities: FileActivity[];
  /** The entry's creation: the first line of its history. */
  fileOwner: FileActivity | null;
}

export const LAYOUT_STATE = new StateToken<FileManagerLayoutStateModel>('fileManagerLayoutState');
export const FILEMANAGER_STATE = new StateToken<FilemanagerStateModel>('filemanager');
export const FILES_STATE = new StateToken<LibraryFilesStateModel>('filesState');
export const FILTER_STATE = new StateToken<LibraryFilter>('filterState');
export const FOLDERS_STATE = new StateToken<LibraryFoldersStateModel>('foldersState');
export const UPLOAD_STATE = new StateToken<LibraryUploadStateModel>('uploadState');
export const DETAILS_STATE = new StateToken<FileEntryDetailsStateModel>('fileEntryDetailsState');
