import type { Store } from '@ngxs/store';
import { type Observable, last, of, switchMap } from 'rxjs';
import { CurrentUserState } from './current-user.state';

/** For replies that don't tell their team: asks again when the team changed while the request was under way. */
export function askForTeam<Reply>(store: Store, ask: () => Observable<Reply>): Observable<Reply> {
  const teamId = store.selectSnapshot(CurrentUserState.currentTeamId);
  const hasChanged = () => !!teamId && teamId !== store.selectSnapshot(CurrentUserState.currentTeamId);
  return ask().pipe(
    last(),
    switchMap(reply => (hasChanged() ? askForTeam(store, ask) : of(reply))),
  );
}
