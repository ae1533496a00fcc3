import type { LightboxFile } from './lightbox-file';
import type { SearchRequest } from '~/core/models/search-request';

export interface LightboxDialogData {
  /** Shown first. */
  file?: LightboxFile;
  /** What the arrows lead through. */
  files?: LightboxFile[];
  /** Each view keeps its own toolbar, in place of the library's. */
  defaultButtons?: boolean;
  /** No turned copy may be stored. */
  isSaveDisabled?: boolean;
  /** A file that is reached by the arrows dismisses its notifications. */
  isLibraryFiles?: boolean;
  /** Asks for further pages, and orders what is uploaded meanwhile. */
  filterModel?: SearchRequest;
  /** How many files of the server's list the caller holds, and how many it has. */
  skipFiles?: number;
  filesCount?: number;
  /** A PDF that needn't be fetched. */
  blobData?: Blob;
}
