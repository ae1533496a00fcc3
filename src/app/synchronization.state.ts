import { Injectable, inject } from '@angular/core';
import { Action, type NgxsOnInit, State, type StateContext, Store } from '@ngxs/store';
import {
  EMPTY,
  type Observable,
  catchError,
  concat,
  defer,
  filter,
  finalize,
  ignoreElements,
  shareReplay,
  switchMap,
  take,
  tap,
  toArray,
} from 'rxjs';
import { LoadAllContacts } from '~/chat/data/chat-contacts.actions';
import { LoadAllChatConversations } from '~/chat/data/chat-conversations.actions';
import { LoadAllGroups } from '~/chat/data/chat-groups.actions';
import { ContactsStateSelectors } from '~/chat/data/contacts/contacts-state.selectors';
import { GroupsStateSelectors } from '~/chat/data/contacts/groups-state.selectors';
import { ConversationsState } from '~/chat/data/conversations/conversations.state';
import { whileSame } from '~/core/api/while-same';
import { OfflineActionKind } from '~/core/enums/chat';
import type { SynchronizationData } from '~/core/models/synchronization-data';
import { CurrentUserState } from '~/core/session/current-user.state';
import { LoadFeaturesForUser } from '~/core/session/features.actions';
import { LoadUserTeams } from '~/core/session/teams.actions';
import { TeamsState } from '~/core/session/teams.state';
import { HubConnectionStatus } from '~/hub/hub-connection-status';
import { HubReceivedNewData, HubSetStatus, HubSynchronization } from '~/hub/hub.actions';
import { HubState } from '~/hub/hub.state';
import type { OfflineAction } from '~/hub/offline-action';
import { MobileAppSyncApiService } from '~/hub/synchronization/mobile-app-sync-api.service';
import { type SyncRequest, indexVersion } from '~/hub/synchronization/sync-request';
import * as SynchronizationActions from '~/hub/synchronization/synchronization.actions';
import { OfflineData } from '~/native/offline-data';
import { InitialLoadPosts } from '~/wall/data/dashboard.actions';
import { DashboardSelectors } from '~/wall/data/dashboard.selectors';

export interface SynchronizationStateModel {
  syncVersion: number | null;
  /** Time stamp of the newest data that the client holds. */
  lastUpdateTime: number | null;
  /** What the client holds is up to date as long as the hub stays connected. */
  dataIsActual: boolean;
}

type Context = StateContext<SynchronizationStateModel>;

/** Catches up with what happened while the client was not connected. */
@State<SynchronizationStateModel>({
  name: 'synchronizationState',
  defaults: { syncVersion: null, lastUpdateTime: null, dataIsActual: false },
})
@Injectable()
export class SynchronizationState implements NgxsOnInit {
  private readonly api = inject(MobileAppSyncApiService);
  private readonly store = inject(Store);
  private readonly offlineData = inject(OfflineData);

  /** How often the hub has reported that it is not connected. */
  private interruptions = 0;
  private running?: { connection: string; reply: Observable<SynchronizationData> };

  /** Before the first lists are asked for: the first connection makes up for all that they have missed. */
  ngxsOnInit({ dispatch }: Context) {
    this.store
      .select(CurrentUserState.user)
      .pipe(
        filter(Boolean),
        take(1),
        switchMap(() => dispatch(new SynchronizationActions.GetConfig())),
      )
      .subscribe({ error: () => undefined });
  }

  @Action(SynchronizationActions.LaunchSynchronization)
  launch(context: Context) {
    return concat(
      defer(() => this.loadWhatIsOutdated(context)),
      defer(() => this.loadMissingConfig(context)),
    ).pipe(
      toArray(),
      whileSame(() => this.connection()),
      switchMap(() => this.synchronize(context)),
    );
  }

  @Action(SynchronizationActions.GetConfig)
  getConfig({ patchState }: Context) {
    return this.api
      .getConfig()
      .pipe(tap(({ syncVersion, lastUpdateTime }) => patchState({ syncVersion, lastUpdateTime })));
  }

  @Action(SynchronizationActions.LoadInitialData)
  loadInitialData({ dispatch }: Context) {
    const ofTeam = [
      new LoadAllContacts(),
      new LoadAllGroups(),
      new LoadAllChatConversations(),
      new LoadFeaturesForUser(),
    ];
    return dispatch([new LoadUserTeams(), new InitialLoadPosts(), ...(this.currentTeamId() ? ofTeam : [])]);
  }

  @Action(SynchronizationActions.SynchronizeOfflineActions)
  synchronizeOfflineActions(_: Context, { payload }: SynchronizationActions.SynchronizeOfflineActions) {
    const ids = payload.filter(isNotificationDeletion).flatMap(({ value }): number[] => JSON.parse(value));
    return ids.length ? this.api.syncDeletedNotifications(ids) : undefined;
  }

  @Action(HubReceivedNewData)
  followTime({ getState, patchState }: Context, { updateTime }: HubReceivedNewData) {
    if (!getState().dataIsActual) return;
    patchState({ lastUpdateTime: updateTime });
    this.offlineData.execute('setLastUpdateTime', updateTime).subscribe({ error: () => undefined });
  }

  @Action(HubSetStatus)
  followConnection({ patchState }: Context, { payload }: HubSetStatus) {
    if (payload === HubConnectionStatus.Connected) return;
    this.interruptions += 1;
    patchState({ dataIsActual: false });
  }

  private loadWhatIsOutdated({ getState, dispatch }: Context) {
    return getState().dataIsActual ? EMPTY : dispatch(new SynchronizationActions.LoadInitialData());
  }

  private loadMissingConfig({ getState, dispatch }: Context) {
    const { syncVersion, lastUpdateTime } = getState();
    return syncVersion && lastUpdateTime ? EMPTY : dispatch(new SynchronizationActions.GetConfig());
  }

  private synchronize(context: Context) {
    const offlineActions = [...this.store.selectSnapshot(HubState.offlineActions)];
    return this.ask(context).pipe(
      whileSame(() => this.connection()),
      switchMap(data => {
        context.patchState({ dataIsActual: true, lastUpdateTime: data.updateTime });
        return context.dispatch([
          new HubSynchronization(data),
          new SynchronizationActions.SynchronizeOfflineActions(offlineActions),
        ]);
      }),
    );
  }

  /** A request for the same connection shares the running one's reply; any other waits for its end. */
  private ask(context: Context): Observable<SynchronizationData> {
    const connection = this.connection();
    const { running } = this;
    if (running?.connection === connection) return running.reply;
    const reply: Observable<SynchronizationData> = concat(
      running ? endOf(running.reply) : EMPTY,
      defer(() => this.api.sync(this.request(context))),
    ).pipe(
      finalize(() => {
        if (this.running?.reply === reply) this.running = undefined;
      }),
      shareReplay(1),
    );
    this.running = { connection, reply };
    return reply;
  }

  private request({ getState }: Context): SyncRequest {
    const { syncVersion, lastUpdateTime } = getState();
    const version = (modelName: string, items: Parameters<typeof indexVersion>[1]) =>
      indexVersion(modelName, items, lastUpdateTime!);
    const held = this.store.selectSnapshot.bind(this.store);
    return {
      syncVersion: syncVersion!,
      lastMessagesUpdateTime: lastUpdateTime!,
      mobileIndexVersions: [
        version('ContactByPersonModel', held(ContactsStateSelectors.all)),
        version('GroupListModel', []),
        version('ConversationPersonModel', held(ConversationsState.all)),
        version('ProgramByPersonModel', held(TeamsState.teams)),
        version('CoachCommentModel', held(DashboardSelectors.posts)),
      ],
      groupIds: held(GroupsStateSelectors.currentTeamGroupIds),
    };
  }

  /**
   * The team and the connection that a synchronization is for. An answer for any other would put
   * older data in the place of newer, and miss what happened in between.
   */
  private connection() {
    return `${this.currentTeamId()}/${this.interruptions}`;
  }

  private currentTeamId() {
    return this.store.selectSnapshot(CurrentUserState.currentTeamId);
  }
}

function endOf(reply: Observable<unknown>) {
  return reply.pipe(
    ignoreElements(),
    catchError(() => EMPTY),
  );
}

function isNotificationDeletion({ type }: OfflineAction) {
  return type === OfflineActionKind.DeleteNotificationById;
}
