import { Injectable, inject } from '@angular/core';
import { Navigate } from '@ngxs/router-plugin';
import { Action, Actions, type NgxsOnInit, State, type StateContext, Store, ofActionSuccessful } from '@ngxs/store';
import { EMPTY, type Observable, catchError, switchMap } from 'rxjs';
import { RedirectAfterSuccessLogin, SelfRegister } from '~/accounts/data/login.actions';
import { RedirectSelectors } from '~/accounts/data/redirect.selectors';
import { RegistrationUserApiService } from '~/accounts/data/registration-user-api.service';
import { ManageTeamsRoute } from '~/core/enums/routes';
import * as AutoRedirectActions from '~/core/session/auto-redirect.actions';
import { AutoRedirectionState } from '~/core/session/auto-redirection.state';
import { SetCurrentTeamForUser } from '~/core/session/current-user.actions';
import { CurrentUserState } from '~/core/session/current-user.state';

type Context = StateContext<object>;

/** Registers people, and decides where they land after signing in. */
@State({ name: 'loginState', defaults: {} })
@Injectable()
export class LoginState implements NgxsOnInit {
  private readonly api = inject(RegistrationUserApiService);
  private readonly store = inject(Store);
  private readonly actions$ = inject(Actions);

  ngxsOnInit({ dispatch }: Context) {
    this.actions$
      .pipe(ofActionSuccessful(SetCurrentTeamForUser))
      .subscribe(() => dispatch(new AutoRedirectActions.RedirectToDestinationRoute()));
  }

  @Action(RedirectAfterSuccessLogin)
  redirectAfterSuccessLogin(context: Context): Observable<unknown> {
    const isRouteHeld = !!this.store.selectSnapshot(AutoRedirectionState.destinationRoute);
    if (this.store.selectSnapshot(RedirectSelectors.redirectToTeam)) return this.openTeam(context, isRouteHeld);
    return isRouteHeld && this.isInItsTeam() ? openRoute(context) : openTeams(context);
  }

  @Action(SelfRegister)
  selfRegister(_: Context, { selfRegistrationModel }: SelfRegister) {
    return this.api.selfRegister(selfRegistrationModel);
  }

  /** When the team is refused, the redirection itself says so and leads elsewhere. */
  private openTeam(context: Context, isRouteHeld: boolean) {
    return context.dispatch(new AutoRedirectActions.RedirectToDestinationTeam()).pipe(
      catchError(() => EMPTY),
      switchMap(() => (isRouteHeld ? openRoute(context) : openTeams(context))),
    );
  }

  /** A route that was kept without a team belongs to the current one. */
  private isInItsTeam() {
    return (
      !this.store.selectSnapshot(AutoRedirectionState.destinationTeamId) &&
      !!this.store.selectSnapshot(CurrentUserState.currentTeamId)
    );
  }
}

/** Does nothing when the change of team has led there already. */
function openRoute({ dispatch }: Context) {
  return dispatch(new AutoRedirectActions.RedirectToDestinationRoute());
}

/** Takes the sign-in page's place in the history: the way back would only lead here again. */
function openTeams({ dispatch }: Context) {
  return dispatch(new Navigate([ManageTeamsRoute.Root], undefined, { replaceUrl: true }));
}
