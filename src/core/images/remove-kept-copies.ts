import { type Observable, catchError, defer, of, timeout } from 'rxjs';
import type { DeviceFiles } from '~/native/device-files';

/** The phone finishes a long removal without the page. */
const longestWait = 3000;

/** Removes every copy that `FileService` has kept on a phone. Never fails: one that kept none has no such folder. */
export function removeKeptCopies(files: DeviceFiles): Observable<unknown> {
  if (!files.keepsLocalCopies) return of(null);
  return defer(() => files.removeRecursively(`${files.dataDirectory()}api/`, 'File')).pipe(
    timeout(longestWait),
    catchError(() => of(null)),
  );
}
