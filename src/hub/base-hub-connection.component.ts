import { Directive, type OnDestroy, type OnInit, inject } from '@angular/core';
import { Actions, type ActionType, Store, ofActionDispatched } from '@ngxs/store';
import { type Subscription, timer } from 'rxjs';
import { BridgeStart } from './bridge.actions';
import { HubStateSelectors } from './hub-state.selectors';
import { HubConnect, HubDisconnect } from './hub.actions';
import { AppConstants } from '~/core/build/app-constants';
import * as PlatformActions from '~/core/layout/platform.actions';
import type { CurrentUser } from '~/core/models/current-user';
import { CurrentUserState } from '~/core/session/current-user.state';
import { BaseComponent } from '~/core/store/base.component';

const retryPeriod = 2_000;

/** Base of the signed-in areas' shells: keeps the hub connected while one of them is on the screen. */
@Directive()
export abstract class BaseHubConnectionComponent extends BaseComponent implements OnInit, OnDestroy {
  protected readonly actions$ = inject(Actions);
  protected readonly store = inject(Store);
  protected readonly isNative = AppConstants.isNative;
  protected currentUser: CurrentUser | null = null;

  private isConnected = false;
  private timerSubscription?: Subscription;

  ngOnInit() {
    this.store.dispatch([new HubConnect(), new BridgeStart()]);
    this.subscriptions.push(
      this.on(PlatformActions.NetworkConnected, () => this.store.dispatch(new HubConnect())),
      this.on(PlatformActions.NetworkDisconnected, () => this.store.dispatch(new HubDisconnect())),
      this.on(PlatformActions.DeviceResumed, () => this.retryAtOnce()),
      this.store.select(CurrentUserState.user).subscribe(user => this.followUser(user)),
      this.store.select(HubStateSelectors.isConnected).subscribe(isConnected => this.followHub(isConnected)),
    );
  }

  override ngOnDestroy() {
    super.ngOnDestroy();
    this.stopTimer();
  }

  /** Called with every change of the signed-in person's record. */
  protected processUserData(_isTeamChanged: boolean) {}

  /** Called when nobody is signed in any more. */
  protected processUserEmpty() {}

  private on(action: ActionType, react: () => void) {
    return this.actions$.pipe(ofActionDispatched(action)).subscribe(react);
  }

  private followUser(user: CurrentUser | null) {
    const isTeamChanged = !!this.currentUser && this.currentUser.currentProgramId !== user?.currentProgramId;
    this.currentUser = user;
    if (user) {
      this.processUserData(isTeamChanged);
    } else {
      this.stopTimer();
      this.processUserEmpty();
    }
  }

  private followHub(isConnected: boolean) {
    this.isConnected = isConnected;
    if (isConnected) this.stopTimer();
    else this.startTimer();
  }

  private retryAtOnce() {
    if (this.isConnected) return;
    this.stopTimer();
    this.startTimer();
  }

  private startTimer() {
    this.timerSubscription ??= timer(0, retryPeriod).subscribe(() => this.store.dispatch(new HubConnect()));
  }

  private stopTimer() {
    this.timerSubscription?.unsubscribe();
    this.timerSubscription = undefined;
  }
}
