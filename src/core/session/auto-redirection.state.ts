import type { HttpErrorResponse } from '@angular/common/http';
import { Injectable, inject } from '@angular/core';
import { Navigate } from '@ngxs/router-plugin';
import {
  Action,
  Actions,
  type NgxsOnInit,
  Selector,
  State,
  type StateContext,
  Store,
  ofActionSuccessful,
} from '@ngxs/store';
import { switchMap, tap, timer } from 'rxjs';
import * as AutoRedirectActions from './auto-redirect.actions';
import { LoadUserCurrentTeam } from './current-team.actions';
import { CurrentTeamState } from './current-team.state';
import { SetCurrentTeamForUser } from './current-user.actions';
import { CurrentUserState } from './current-user.state';
import { AppConstants } from '~/core/build/app-constants';
import { LocalStorageService } from '~/core/build/local-storage.service';
import { NotificationType } from '~/core/enums/notifications';
import { FeatureRoute } from '~/core/enums/routes';
import { PlatformSelectors } from '~/core/layout/platform.selectors';
import { Notification } from '~/core/models/notification';
import { NavigateTo } from '~/core/navigation/navigation.actions';
import { PendingPush } from '~/core/start/pending-push';
import { NotificationHelper } from '~/notifications/notification.helper';
import { DeleteNotification } from '~/notifications/notifications.actions';

/** A place inside a team that a link or a push named; it outlives the sign-in. */
export interface AutoRedirectionStateModel {
  /** Shown until the destination can open. */
  defaultRoute: string[] | null;
  destinationRoute: string | null;
  destinationTeamId: number | null;
  /** False while a change of team that was asked for here is under way. */
  isTeamSet: boolean;
}

type Context = StateContext<AutoRedirectionStateModel>;

@State<AutoRedirectionStateModel>({
  name: 'autoRedirection',
  defaults: { defaultRoute: null, destinationRoute: null, destinationTeamId: null, isTeamSet: true },
})
@Injectable()
export class AutoRedirectionState implements NgxsOnInit {
  private readonly actions$ = inject(Actions);
  private readonly store = inject(Store);

  @Selector()
  static defaultRoute({ defaultRoute }: AutoRedirectionStateModel) {
    return defaultRoute;
  }

  @Selector()
  static destinationRoute({ destinationRoute }: AutoRedirectionStateModel) {
    return destinationRoute;
  }

  @Selector()
  static destinationTeamId({ destinationTeamId }: AutoRedirectionStateModel) {
    return destinationTeamId;
  }

  @Selector()
  static isTeamSet({ isTeamSet }: AutoRedirectionStateModel) {
    return isTeamSet;
  }

  ngxsOnInit({ patchState }: Context) {
    this.actions$.pipe(ofActionSuccessful(LoadUserCurrentTeam)).subscribe(() => patchState({ isTeamSet: true }));
  }

  @Action(AutoRedirectActions.StoreDestinationTeamIdAndRoute)
  storeDestination(
    { patchState }: Context,
    { payload, route, defaultRoute }: AutoRedirectActions.StoreDestinationTeamIdAndRoute,
  ) {
    LocalStorageService.setRouteDestination(route);
    LocalStorageService.setTeamIdDestination(payload);
    patchState({ defaultRoute });
  }

  @Action(AutoRedirectActions.RestoreDestinationTeamIdAndRoute)
  restoreDestination({ dispatch }: Context) {
    const { teamId, route } = storedDestination();
    LocalStorageService.clearTeamIdDestination();
    LocalStorageService.clearRouteDestination();
    if (teamId === null && route === null) return;
    return dispatch(new AutoRedirectActions.SetDestinationTeamIdAndRoute(Number(teamId), route));
  }

  @Action(AutoRedirectActions.SetDestinationTeamIdAndRoute)
  setDestination({ patchState }: Context, { payload, route }: AutoRedirectActions.SetDestinationTeamIdAndRoute) {
    patchState({ destinationTeamId: payload, destinationRoute: route });
  }

  @Action(AutoRedirectActions.StartAutoRedirection)
  start({ dispatch }: Context) {
    const { teamId, route } = storedDestination();
    return dispatch([
      new AutoRedirectActions.RedirectToDefaultRouteIfExist(route),
      new AutoRedirectActions.SetDestinationTeamIdAndRoute(Number(teamId), route),
    ]);
  }

  /** Waits a turn, so that the destination is set before the team changes. */
  @Action(AutoRedirectActions.RedirectToDefaultRouteIfExist)
  redirectToDefaultRoute(
    { getState, dispatch }: Context,
    { payload }: AutoRedirectActions.RedirectToDefaultRouteIfExist,
  ) {
    const target = getState().defaultRoute ?? payload?.split('/');
    const redirectToTeam = new AutoRedirectActions.RedirectToDestinationTeam();
    return timer(0).pipe(switchMap(() => dispatch(target ? [redirectToTeam, new Navigate(target)] : redirectToTeam)));
  }

  @Action(AutoRedirectActions.RedirectToDestinationTeam)
  redirectToTeam(context: Context) {
    const { getState, patchState, dispatch } = context;
    const { destinationTeamId } = getState();
    if (!destinationTeamId) return;
    patchState({ destinationTeamId: null });
    LocalStorageService.clearTeamIdDestination();
    if (this.store.selectSnapshot(CurrentTeamState.team)?.id === destinationTeamId) return;
    patchState({ isTeamSet: false });
    return dispatch(new SetCurrentTeamForUser(destinationTeamId)).pipe(
      tap({ error: failure => this.giveUp(context, failure) }),
    );
  }

  @Action(AutoRedirectActions.RedirectToDestinationRoute)
  redirectToRoute({ getState, patchState, dispatch }: Context) {
    const { destinationRoute } = getState();
    if (!destinationRoute) return;
    patchState({ destinationRoute: null });
    LocalStorageService.clearRouteDestination();
    return dispatch(new Navigate(destinationRoute.split('/')));
  }

  /** A tapped push waits for the sign-in: before it, every place leads to the sign-in page. */
  @Action(AutoRedirectActions.RedirectByPushNotification)
  redirectByPush({ dispatch }: Context, { payload }: AutoRedirectActions.RedirectByPushNotification) {
    if (!this.store.selectSnapshot(CurrentUserState.user)) return;
    PendingPush.remove();
    if (!payload || this.leadsToDashboard(payload.notificationType)) {
      return dispatch(new NavigateTo(AppConstants.dashboardPath));
    }
    const push = new Notification(payload);
    const opened = this.openPlace(push, dispatch);
    const { notificationId: id, programId } = payload;
    if (id) dispatch(new DeleteNotification(new Notification({ id, programId })));
    return opened;
  }

  /** Later the route would open in a team that it was not meant for. After a sign-in it gets another chance. */
  private giveUp({ patchState, dispatch }: Context, failure: HttpErrorResponse) {
    if (failure.status === 401) return;
    patchState({ destinationRoute: null });
    LocalStorageService.clearRouteDestination();
    dispatch(new Navigate([FeatureRoute.Root]));
  }

  private leadsToDashboard(type?: NotificationType) {
    return (
      type === NotificationType.Administration ||
      type === NotificationType.JoinProgram ||
      this.store.selectSnapshot(PlatformSelectors.updateApplication)
    );
  }

  private openPlace(push: Notification, dispatch: Context['dispatch']) {
    const route = NotificationHelper.buildRoute(push);
    if (this.isOfOtherTeam(push)) {
      return dispatch(new SetCurrentTeamForUser(push.programId!)).pipe(switchMap(() => dispatch(openPage(route))));
    }
    return route ? dispatch(openPage(route)) : undefined;
  }

  private isOfOtherTeam({ programId }: Notification) {
    return !!programId && programId !== this.store.selectSnapshot(CurrentUserState.currentTeamId);
  }
}

function storedDestination() {
  return { teamId: LocalStorageService.getTeamIdDestination(), route: LocalStorageService.getRouteDestination() };
}

function openPage(route?: string) {
  if (!route) return new NavigateTo(AppConstants.dashboardPath);
  localStorage.setItem('fromNotification', 'closeSecondary');
  return new NavigateTo(AppConstants.viewerPath + route);
}
