import type { Store } from '@ngxs/store';
import { EMPTY } from 'rxjs';
import { askAgainAndAgain } from '~/files/data/ask-again-and-again';
import * as FilesActions from '~/files/data/files.actions';
import { FILES_STATE, type LibraryFilesStateModel } from '~/files/library/data/library.token';

/** Asks after a video of the library. */
export function pollVideoStatus(store: Store, id: number) {
  const isListed = () => {
    const listing: LibraryFilesStateModel | undefined = store.selectSnapshot(FILES_STATE);
    return [listing?.files, listing?.last].some(files => files?.some(file => file.id === id));
  };
  return askAgainAndAgain(() => (isListed() ? store.dispatch(new FilesActions.UpdateVideoStatus(id)) : EMPTY));
}
