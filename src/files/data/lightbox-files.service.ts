import type { Observable } from 'rxjs';
import type { LightboxFile } from './lightbox-file';
import type { SearchRequest } from '~/core/models/search-request';

/** Gives an open viewer further pages of its list. Where nobody provides it, the viewer doesn't page. */
export abstract class LightboxFilesService {
  /** `skip` is the number of files that the viewer already has. */
  abstract loadFiles(query: SearchRequest): Observable<LightboxFile[]>;
}
