import { Injectable, inject } from '@angular/core';
import { Action, Selector, State, type StateContext } from '@ngxs/store';
import { type Subscription, retry, switchMap, timer } from 'rxjs';
import { RealmSyncExecute } from './realm-sync.actions';
import { LaunchSynchronization } from './synchronization.actions';
import { HubConnectionStatus } from '../hub-connection-status';
import { HubSetStatus, HubSynchronization } from '../hub.actions';
import { AppConstants } from '~/core/build/app-constants';
import { FirstPage } from '~/core/start/first-page';
import { OfflineData } from '~/native/offline-data';

export interface RealmSyncStateModel {
  /** A synchronization has ended since the client started, well or badly. */
  isFinished: boolean;
  /** Conversations keep the last index number that they hold; phones only. */
  holdChatsLastIndex: boolean;
}

type Context = StateContext<RealmSyncStateModel>;

/** Milliseconds before each further attempt while the connection lasts: a server that has just started may need them. */
const retryDelays = [3_000, 6_000, 12_000, 24_000, 48_000];

/** Starts a synchronization with each connection, and knows when one has ended. */
@State<RealmSyncStateModel>({
  name: 'realmSyncState',
  defaults: { isFinished: false, holdChatsLastIndex: false },
})
@Injectable()
export class RealmSyncState {
  private readonly offlineData = inject(OfflineData);
  private readonly firstPage = inject(FirstPage);
  private synchronization?: Subscription;

  @Selector()
  static isFinished({ isFinished }: RealmSyncStateModel) {
    return isFinished;
  }

  @Selector()
  static holdChatsLastIndex({ holdChatsLastIndex }: RealmSyncStateModel) {
    return holdChatsLastIndex;
  }

  @Action(HubSetStatus)
  followConnection(context: Context, { payload }: HubSetStatus) {
    const isConnected = payload === HubConnectionStatus.Connected;
    this.synchronization?.unsubscribe();
    if (isConnected) this.synchronization = this.synchronize(context);
    this.offlineData.reportHubConnection(isConnected);
  }

  @Action(HubSynchronization)
  finish({ patchState }: Context) {
    patchState({ isFinished: true, holdChatsLastIndex: false });
  }

  @Action(RealmSyncExecute)
  execute(_: Context, { type, args }: RealmSyncExecute) {
    return this.offlineData.execute(type, args);
  }

  /** A failure is an end as well; further attempts are made as long as the connection lasts. */
  private synchronize(context: Context) {
    if (AppConstants.isNative) context.patchState({ holdChatsLastIndex: true });
    const launch = () => {
      const result = context.dispatch(new LaunchSynchronization());
      result.subscribe({ error: () => this.finish(context) });
      return result;
    };
    return this.firstPage.standing
      .pipe(
        switchMap(launch),
        retry({ count: retryDelays.length, delay: (_, attempt) => timer(retryDelays[attempt - 1]) }),
      )
      .subscribe({ error: () => undefined });
  }
}
