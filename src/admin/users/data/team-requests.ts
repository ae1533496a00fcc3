import { inject } from '@angular/core';
import { type StateContext, Store } from '@ngxs/store';
import type { Observable } from 'rxjs';
import { whileSame } from '~/core/api/while-same';
import { CurrentUserState } from '~/core/session/current-user.state';
import { whenEnded } from '~/core/store/when-ended';

/**
 * Gives a function that keeps a slice's `isLoading` set until the last of its requests has ended, and drops a reply
 * that comes after a change of team.
 */
export function injectTeamRequests<Model extends { isLoading: boolean }>() {
  const store = inject(Store);
  let running = 0;
  return <Reply>({ setState }: StateContext<Model>, request: Observable<Reply>) => {
    const count = (step: number) => {
      running += step;
      setState(state => ({ ...state, isLoading: running > 0 }) as Model);
    };
    count(1);
    return request.pipe(
      whileSame(() => store.selectSnapshot(CurrentUserState.currentTeamId)),
      whenEnded(() => count(-1)),
    );
  };
}
