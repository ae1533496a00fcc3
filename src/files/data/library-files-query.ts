import type { FileKind } from '~/core/enums/files';
import type { SearchRequest } from '~/core/models/search-request';

/** Asks for one page of a folder's files. */
export interface LibraryFilesQuery extends Partial<SearchRequest> {
  /** Null at the top. */
  folderId?: number | null;
  fileEntryTypes?: FileKind[];
}
