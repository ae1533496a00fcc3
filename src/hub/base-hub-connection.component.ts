import { Directive, type OnDestroy, type OnInit, inject } from '@angular/core';
import { Actions, type ActionType, Store, ofActionDispatched } from '@ngxs/store';
import { type Subscription, fromEvent, merge, timer } from 'rxjs';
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
      ...this.followNetwork(),
      this.on(PlatformActions.DeviceResumed).subscribe(() => this.retryAtOnce()),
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

  /** Phones report their network as actions, browsers as events. A lost one takes its connections along unnoticed. */
  private followNetwork() {
    return [
      merge(this.on(PlatformActions.NetworkConnected), fromEvent(window, 'online')).subscribe(() =>
        this.store.dispatch(new HubConnect()),
      ),
      merge(this.on(PlatformActions.NetworkDisconnected), fromEvent(window, 'offline')).subscribe(() =>
        this.store.dispatch(new HubDisconnect()),
      ),
    ];
  }

  private on(action: ActionType) {
    return this.actions$.pipe(ofActionDispatched(action));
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

  private startTimer(delay = 0) {
    this.timerSubscription ??= timer(delay, retryPeriod).subscribe(() => this.tryToConnect());
  }

  /** A timer that has run for long slows down in hidden windows. Started anew by the network's answer, it doesn't. */
  private tryToConnect() {
    this.store.dispatch(new HubConnect()).subscribe(() => {
      if (!this.timerSubscription) return;
      this.stopTimer();
      this.startTimer(retryPeriod);
    });
  }

  private stopTimer() {
    this.timerSubscription?.unsubscribe();
    this.timerSubscription = undefined;
  }
}
