import { Injectable, inject } from '@angular/core';
import { Navigate } from '@ngxs/router-plugin';
import { Action, Actions, type NgxsOnInit, State, type StateContext, Store, ofActionSuccessful } from '@ngxs/store';
import { type Observable, catchError, switchMap } from 'rxjs';
import { RedirectAfterSuccessLogin } from '~/accounts/data/login.actions';
import { RedirectSelectors } from '~/accounts/data/redirect.selectors';
import { ManageTeamsRoute } from '~/core/enums/routes';
import * as AutoRedirectActions from '~/core/session/auto-redirect.actions';
import { AutoRedirectionState } from '~/core/session/auto-redirection.state';
import { SetCurrentTeamForUser } from '~/core/session/current-user.actions';
import { CurrentUserState } from '~/core/session/current-user.state';

type Context = StateContext<object>;

/** Decides where a person lands after signing in. */
@State({ name: 'loginState', defaults: {} })
@Injectable()
export class LoginState implements NgxsOnInit {
  private readonly store = inject(Store);
  private readonly actions$ = inject(Actions);

  ngxsOnInit({ dispatch }: Context) {
    this.actions$
      .pipe(ofActionSuccessful(SetCurrentTeamForUser))
      .subscribe(() => dispatch(new AutoRedirectActions.RedirectToDestinationRoute()));
  }

  @Action(RedirectAfterSuccessLogin)
  redirectAfterSuccessLogin(context: Context): Observable<unknown> {
    const isRouteHeld = this.isRouteHeld();
    if (!this.store.selectSnapshot(RedirectSelectors.redirectToTeam)) return this.openRouteOrTeams(context);
    return context.dispatch(new AutoRedirectActions.RedirectToDestinationTeam()).pipe(
      switchMap(() => (isRouteHeld && !this.isRouteHeld() ? [] : this.openRouteOrTeams(context))),
      catchError(() => this.forgetDestination(context)),
    );
  }

  private openRouteOrTeams({ dispatch }: Context) {
    return this.isRouteHeld() && this.store.selectSnapshot(CurrentUserState.currentTeamId)
      ? dispatch(new AutoRedirectActions.RedirectToDestinationRoute())
      : dispatch(new Navigate([ManageTeamsRoute.Root]));
  }

  /** The route lies in a team that can't be opened. */
  private forgetDestination({ dispatch }: Context) {
    return dispatch([
      new AutoRedirectActions.SetDestinationTeamIdAndRoute(0, null),
      new Navigate([ManageTeamsRoute.Root]),
    ]);
  }

  private isRouteHeld() {
    return !!this.store.selectSnapshot(AutoRedirectionState.destinationRoute);
  }
}
