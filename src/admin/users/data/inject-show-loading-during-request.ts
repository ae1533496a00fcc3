import { inject } from '@angular/core';
import { type StateContext, Store } from '@ngxs/store';
import type { Observable } from 'rxjs';
import { dropReplyIfStale } from '~/core/api/drop-reply-if-stale';
import { CurrentUserState } from '~/core/session/current-user.state';
import { tapOnEnd } from '~/core/store/tap-on-end';

/**
 * Returns a function that wraps requests for the current team: `isLoading` in the state is true until all of them have
 * ended. If the team changes during a request, its response is dropped.
 */
export function injectShowLoadingDuringRequest<Model extends { isLoading: boolean }>() {
  const store = inject(Store);
  let runningCount = 0;
  return <Reply>({ setState }: StateContext<Model>, request: Observable<Reply>) => {
    const changeRunningCount = (step: number) => {
      runningCount += step;
      setState(state => ({ ...state, isLoading: runningCount > 0 }) as Model);
    };
    changeRunningCount(1);
    return request.pipe(
      dropReplyIfStale(() => store.selectSnapshot(CurrentUserState.currentTeamId)),
      tapOnEnd(() => changeRunningCount(-1)),
    );
  };
}
