import type { Store } from '@ngxs/store';
import { EMPTY, catchError, exhaustMap, filter, throwError, timer } from 'rxjs';
import * as FilesActions from '~/files/data/files.actions';
import { FILES_STATE, type LibraryFilesStateModel } from '~/files/library/data/library.token';

const interval = 5000;

/** Asks after a video of the library for as long as somebody listens. A lost request is no reason to stop. */
export function pollVideoStatus(store: Store, id: number) {
  const isListed = () => {
    const listing: LibraryFilesStateModel | undefined = store.selectSnapshot(FILES_STATE);
    return [listing?.files, listing?.last].some(files => files?.some(file => file.id === id));
  };
  const ask = () =>
    store
      .dispatch(new FilesActions.UpdateVideoStatus(id))
      .pipe(catchError(error => (isFinal(error) ? throwError(() => error) : EMPTY)));
  return timer(0, interval).pipe(
    filter(isListed),
    exhaustMap(ask),
    catchError(() => EMPTY),
  );
}

function isFinal(error?: { status?: number }) {
  return error?.status === 401 || error?.status === 404;
}
