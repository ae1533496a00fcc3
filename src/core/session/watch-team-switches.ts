import type { Store } from '@ngxs/store';
import { filter, pairwise } from 'rxjs';
import { CurrentUserState } from './current-user.state';

/**
 * Emits whenever the user leaves a team. Its cached data must then be removed, so that the next team doesn't show it.
 */
export function watchTeamSwitches(store: Store) {
  return store.select(CurrentUserState.currentTeamId).pipe(
    pairwise(),
    filter(([previousId]) => !!previousId),
  );
}
