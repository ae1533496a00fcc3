import type { Store } from '@ngxs/store';
import { EMPTY, type Observable, last, of, switchMap } from 'rxjs';
import { CurrentUserState } from './current-user.state';

/**
 * Asks again when the team changed while the request was under way. Where a reply tells its team, `teamOf` reads it;
 * a second reply for another team is dropped: the server has changed teams, and the hub is about to say so.
 */
export function askForTeam<Reply>(
  store: Store,
  ask: () => Observable<Reply>,
  teamOf?: (reply: Reply) => number | null | undefined,
): Observable<Reply> {
  const currentTeamId = () => store.selectSnapshot(CurrentUserState.currentTeamId);
  const attempt = (isRepeated: boolean): Observable<Reply> => {
    const askedFor = currentTeamId();
    return ask().pipe(
      last(),
      switchMap(reply => {
        const teamId = currentTeamId();
        const repliedFor = (teamId && teamOf?.(reply)) || askedFor;
        if (!repliedFor || repliedFor === teamId) return of(reply);
        return isRepeated && askedFor === teamId ? EMPTY : attempt(true);
      }),
    );
  };
  return attempt(false);
}
