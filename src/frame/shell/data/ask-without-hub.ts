import { inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { NavigationEnd, Router } from '@angular/router';
import { Actions, Store, ofActionDispatched } from '@ngxs/store';
import { EMPTY, catchError, exhaustMap, filter, merge, pairwise } from 'rxjs';
import { isActedOn } from '~/core/api/acted-on';
import { isVacant } from '~/core/navigation/framed-page';
import { OpenTeam } from '~/core/session/open-team';
import { CloseErrorToastrs, ShowErrorToastr } from '~/core/toasts/toast-notification.actions';
import { HubStateSelectors } from '~/hub/hub-state.selectors';

/**
 * Without the hub nobody tells this window that another one has opened another team, whose records its next page would
 * show as this one's. So it asks with each page that takes another's place, and after each refusal.
 */
export function askWithoutHub() {
  const openTeam = inject(OpenTeam);
  const store = inject(Store);
  const nextPages = inject(Router).events.pipe(
    filter(event => event instanceof NavigationEnd),
    pairwise(),
    filter(([former]) => !isVacant(former.urlAfterRedirects)),
  );
  const refusals = inject(Actions).pipe(ofActionDispatched(ShowErrorToastr));
  /** What was refused is there, only not in the team that the server has open. */
  const takeBack = (failure: unknown) => (isActedOn(failure) ? store.dispatch(new CloseErrorToastrs()) : EMPTY);

  merge(nextPages, refusals)
    .pipe(
      filter(() => store.selectSnapshot(HubStateSelectors.isDisconnected)),
      exhaustMap(() => openTeam.sendTo(() => EMPTY).pipe(catchError(takeBack))),
      takeUntilDestroyed(),
    )
    .subscribe();
}
