import type { Store } from '@ngxs/store';
import { filter, pairwise } from 'rxjs';
import { CurrentUserState } from './current-user.state';

/** Emits when the person leaves a team: what is held of it must not stand under the next one's name. */
export function teamLeft(store: Store) {
  return store.select(CurrentUserState.currentTeamId).pipe(
    pairwise(),
    filter(([former]) => !!former),
  );
}
