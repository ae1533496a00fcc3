import type { Store } from '@ngxs/store';
import { filter, pairwise } from 'rxjs';
import { CurrentUserState } from './current-user.state';

/** Emits whenever the user leaves a team, so that the team's cached data can be removed. */
export function watchTeamSwitches(store: Store) {
  return store.select(CurrentUserState.currentTeamId).pipe(
    pairwise(),
    filter(([previousId]) => !!previousId),
  );
}
