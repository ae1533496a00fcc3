import { inject } from '@angular/core';
import { takeUntilDestroyed, toObservable } from '@angular/core/rxjs-interop';
import { Actions, Store, ofActionCompleted, ofActionDispatched } from '@ngxs/store';
import { EMPTY, catchError, exhaustMap, filter, merge, pairwise, skipUntil, skipWhile, switchMap, take } from 'rxjs';
import { isActedOn } from '~/core/api/acted-on';
import { PendingRequests } from '~/core/loading-bar/pending-requests';
import { OpenTeam } from '~/core/session/open-team';
import { CloseErrorToastrs, ShowErrorToastr } from '~/core/toasts/toast-notification.actions';
import { HubConnectionStatus } from '~/hub/hub-connection-status';
import { HubStateSelectors } from '~/hub/hub-state.selectors';
import { HubSetProgram } from '~/hub/hub.actions';

/**
 * Without the hub nobody tells this window that another one has opened another team, whose records its next list would
 * show as this one's. So it asks with whatever else it sends, and after each refusal.
 */
export function askWithoutHub() {
  const openTeam = inject(OpenTeam);
  const store = inject(Store);
  const isConnecting = (status: HubConnectionStatus | null) => status === HubConnectionStatus.Connecting;
  /** The first connection comes while the page loads, with nothing missed. */
  const firstAttempt = store.select(HubStateSelectors.status).pipe(
    skipWhile(status => !isConnecting(status)),
    skipWhile(isConnecting),
  );
  const requests = toObservable(inject(PendingRequests).count).pipe(
    pairwise(),
    filter(([former, count]) => count > former),
    skipUntil(firstAttempt),
  );
  const actions = inject(Actions);
  const refusals = actions.pipe(ofActionDispatched(ShowErrorToastr));
  const followed = actions.pipe(ofActionCompleted(HubSetProgram), take(1));
  /** What was refused is there, only not in the team that the server has open. */
  const takeBack = (failure: unknown) =>
    isActedOn(failure) ? store.dispatch(new CloseErrorToastrs()).pipe(switchMap(() => followed)) : EMPTY;

  merge(requests, refusals)
    .pipe(
      filter(() => store.selectSnapshot(HubStateSelectors.isDisconnected)),
      exhaustMap(() => openTeam.whenAgreed().pipe(catchError(takeBack))),
      takeUntilDestroyed(),
    )
    .subscribe();
}
