import { inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { Actions, Store, ofActionCompleted, ofActionDispatched } from '@ngxs/store';
import { EMPTY, catchError, exhaustMap, filter, merge, skipUntil, skipWhile, switchMap, take } from 'rxjs';
import { isFailureHandled } from '~/core/api/handled-failures';
import { PendingRequests } from '~/core/loading-bar/pending-requests';
import { CurrentTeamCheck } from '~/core/session/current-team-check';
import { CloseErrorToastrs, ShowErrorToastr } from '~/core/toasts/toast-notification.actions';
import { HubConnectionStatus } from '~/hub/hub-connection-status';
import { HubStateSelectors } from '~/hub/hub-state.selectors';
import { HubSetProgram } from '~/hub/hub.actions';

/**
 * While the live connection to the server is interrupted, checks with each request whether the user has opened another
 * team in another window.
 */
export function detectTeamSwitchWhileDisconnected() {
  const teamCheck = inject(CurrentTeamCheck);
  const store = inject(Store);
  const isConnecting = (status: HubConnectionStatus | null) => status === HubConnectionStatus.Connecting;
  /**
   * Emits when the first attempt to open the live connection has ended. Until then, requests don't trigger a check for
   * a change of team, because this window has only just loaded its team.
   */
  const firstAttempt = store.select(HubStateSelectors.status).pipe(
    skipWhile(status => !isConnecting(status)),
    skipWhile(isConnecting),
  );
  const requests = inject(PendingRequests).started.pipe(skipUntil(firstAttempt));
  const actions = inject(Actions);
  const errorMessages = actions.pipe(ofActionDispatched(ShowErrorToastr));
  const teamChange = actions.pipe(ofActionCompleted(HubSetProgram), take(1));
  /**
   * Closes the error messages that were caused by a change of team in another window. Then waits until this window has
   * opened the new team too.
   */
  const waitForTeamChange = (failure: unknown) =>
    isFailureHandled(failure) ? store.dispatch(new CloseErrorToastrs()).pipe(switchMap(() => teamChange)) : EMPTY;

  merge(requests, errorMessages)
    .pipe(
      filter(() => store.selectSnapshot(HubStateSelectors.isDisconnected)),
      exhaustMap(() => teamCheck.verifyOpenTeam().pipe(catchError(waitForTeamChange))),
      takeUntilDestroyed(),
    )
    .subscribe();
}
