import { Injectable, computed, inject } from '@angular/core';
import { toObservable } from '@angular/core/rxjs-interop';
import {
  Action,
  type ActionType,
  Actions,
  type NgxsOnInit,
  Selector,
  State,
  type StateContext,
  Store,
  ofActionDispatched,
  ofActionSuccessful,
} from '@ngxs/store';
import { EMPTY, type Observable, filter, merge, skip, tap, toArray } from 'rxjs';
import { AddNewBannerNotification } from './banner-notification.actions';
import { FeatureNotificationTypes } from './feature-notification-types';
import { GatheredRequest } from './gathered-request';
import { GrowingPauses } from './growing-pauses';
import { NotificationApiService } from './notification-api.service';
import * as Lists from './notification-lists';
import { NotificationHelper } from './notification.helper';
import * as NotificationsActions from './notifications.actions';
import { Failures } from '~/core/api/failures';
import { whileSame } from '~/core/api/while-same';
import { clock } from '~/core/clock';
import { NotificationType } from '~/core/enums/notifications';
import { AvailabilityStatus } from '~/core/enums/people';
import type { Notification } from '~/core/models/notification';
import type { NotificationCount } from '~/core/models/notification-count';
import { NotificationSetting } from '~/core/models/notification-setting';
import { NotificationSilentData } from '~/core/models/notification-silent-data';
import type { ProgramFeatures } from '~/core/models/program-features';
import type { ProgramNotificationSettings } from '~/core/models/program-notification-settings';
import { ProgramNotifications } from '~/core/models/program-notifications';
import { SetCurrentTeamForUser } from '~/core/session/current-user.actions';
import { CurrentUserState } from '~/core/session/current-user.state';
import { FeaturesApiService } from '~/core/session/features-api.service';
import { ReloadUserTeams } from '~/core/session/teams.actions';
import { HubConnectionStatus } from '~/hub/hub-connection-status';
import { HubStateSelectors } from '~/hub/hub-state.selectors';
import * as HubActions from '~/hub/hub.actions';

export interface NotificationStateModel {
  /** One list for each team, and one without a team for what concerns none. */
  all: ProgramNotifications[];
  /** How the last reading of each list went; one that has never been answered is missing. */
  readings: ReadonlyMap<number | null, 'done' | 'failed'>;
  /** Until when no banner shows. */
  notificationSilentData: NotificationSilentData | null;
  /** The team whose group is open in the panel. */
  openedProgramId: number | null;
  /** One entry for each of the person's teams. */
  settings: ProgramNotificationSettings[];
  /** Of the team whose settings are open. */
  openedProgramFeatures: ProgramFeatures | null;
  /** The settings panel was opened by itself, not from the list of notifications. */
  onlySettingsOpened: boolean;
}

type Context = StateContext<NotificationStateModel>;

const furtherPage = 20;

@State<NotificationStateModel>({
  name: 'notificationState',
  defaults: {
    all: [Lists.newList(null)],
    readings: new Map(),
    notificationSilentData: null,
    openedProgramId: null,
    settings: [],
    openedProgramFeatures: null,
    onlySettingsOpened: false,
  },
})
@Injectable()
export class NotificationState implements NgxsOnInit {
  private readonly api = inject(NotificationApiService);
  private readonly featuresApi = inject(FeaturesApiService);
  private readonly store = inject(Store);
  private readonly actions$ = inject(Actions);
  private readonly failures = inject(Failures);

  private readonly days = toObservable(computed(() => new Date(clock()).toDateString()));
  private readonly countRequest = new GatheredRequest<NotificationCount[]>();
  private readonly countPauses = new GrowingPauses();
  private isLoaded = false;
  /** The hub was away, and what it would have told has not been read yet. */
  private hasMissedEvents = false;
  private interruptions = 0;

  @Selector()
  static all({ all }: NotificationStateModel) {
    return all;
  }

  @Selector()
  static readings({ readings }: NotificationStateModel) {
    return readings;
  }

  @Selector()
  static notificationSilentData({ notificationSilentData }: NotificationStateModel) {
    return notificationSilentData;
  }

  @Selector()
  static openedProgramId({ openedProgramId }: NotificationStateModel) {
    return openedProgramId;
  }

  @Selector()
  static settings({ settings }: NotificationStateModel) {
    return settings;
  }

  @Selector()
  static openedProgramFeatures({ openedProgramFeatures }: NotificationStateModel) {
    return openedProgramFeatures;
  }

  @Selector()
  static onlySettingsOpened({ onlySettingsOpened }: NotificationStateModel) {
    return onlySettingsOpened;
  }

  ngxsOnInit(context: Context) {
    const { dispatch } = context;
    const after = (...actions: ActionType[]) => this.actions$.pipe(ofActionSuccessful(...actions));
    this.actions$
      .pipe(ofActionDispatched(ReloadUserTeams))
      .subscribe(() =>
        dispatch([new NotificationsActions.GetCount(), new NotificationsActions.GetNotificationsSettings()]),
      );
    after(SetCurrentTeamForUser, HubActions.HubSetProgram).subscribe(() => this.openCurrentTeam(context));
    after(
      NotificationsActions.DeleteNotification,
      NotificationsActions.NotificationsDeleteAllNotifications,
      NotificationsActions.NotificationsDeleteNotificationsByProgramId,
    ).subscribe(() => dispatch(new NotificationsActions.GetCount()));
    this.days.pipe(skip(1)).subscribe(() => regroup(context));
  }

  @Action(NotificationsActions.GetNotificationSilentData)
  getSilentData({ patchState }: Context) {
    return this.forPerson(this.api.getNotificationSilentData()).pipe(
      tap(notificationSilentData => patchState({ notificationSilentData })),
    );
  }

  /** The new time comes back through the hub. */
  @Action(NotificationsActions.SaveNotificationSilentData)
  saveSilentData(_: Context, { duration }: NotificationsActions.SaveNotificationSilentData) {
    const silentUntilTime = now() + duration * 60;
    return this.api.saveNotificationSilentData(new NotificationSilentData({ silentUntilTime }));
  }

  /** Reads anew what is held of a team, or the first page. */
  @Action(NotificationsActions.NotificationsGetPersonNotifications)
  getNotifications(context: Context, { programId }: NotificationsActions.NotificationsGetPersonNotifications) {
    const held = heldOf(context, programId);
    const limit = Math.max(Lists.firstPage, held.length);
    return this.forPerson(this.api.get({ programId, limit })).pipe(
      tap(fetched => changeLists(context, all => Lists.renewNotifications(all, programId, fetched ?? [], held))),
      tap({
        next: () => noteReading(context, programId, 'done'),
        error: () => noteReading(context, programId, 'failed'),
      }),
    );
  }

  /** What came while nobody listened; what went in that time only a new reading tells. */
  @Action(NotificationsActions.SyncNotifications)
  synchronize(context: Context) {
    const { all, openedProgramId } = context.getState();
    const newestTime = Lists.findNewestTime(all);
    const shownIds = new Set([null, openedProgramId, this.store.selectSnapshot(CurrentUserState.currentTeamId)]);
    const outdatedIds = !newestTime || this.hasMissedEvents ? [...shownIds] : [];
    const readings = context.dispatch(
      outdatedIds.map(id => new NotificationsActions.NotificationsGetPersonNotifications(id)),
    );
    return merge(readings, newestTime ? this.fetchSince(context, newestTime) : EMPTY).pipe(
      toArray(),
      whileSame(() => this.interruptions),
      tap({
        next: () => (this.hasMissedEvents = false),
        error: () => (this.hasMissedEvents = true),
      }),
    );
  }

  @Action(NotificationsActions.GetCount)
  getCount(context: Context) {
    const hubIsAway = this.store.select(HubStateSelectors.isConnected).pipe(filter(isConnected => !isConnected));
    const askAgain = () => this.store.dispatch(new NotificationsActions.GetCount());
    return this.countRequest.ask(
      () => this.forPerson(this.api.getCount()).pipe(this.countPauses.repeatOnFailure(askAgain, hubIsAway)),
      counts => changeLists(context, all => Lists.applyCounts(all, counts)),
    );
  }

  /** The next page fits only at the end that it was asked for. */
  @Action(NotificationsActions.LazyLoadPersonNotifications)
  loadMore(context: Context, { programId }: NotificationsActions.LazyLoadPersonNotifications) {
    const skip = heldOf(context, programId).length;
    return this.forPerson(this.api.get({ programId, skip, limit: furtherPage })).pipe(
      whileSame(() => heldOf(context, programId).at(-1)?.id),
      tap(fetched =>
        changeLists(context, all => Lists.appendProgramNotifications(all, fetched ?? [], programId, furtherPage)),
      ),
    );
  }

  @Action(NotificationsActions.SetDefaultCountNotifications)
  showFirst(context: Context) {
    changeLists(context, all => all.map(Lists.showFirst));
  }

  @Action(NotificationsActions.HideNotification)
  hide(context: Context, { notification }: NotificationsActions.HideNotification) {
    changeLists(context, all => Lists.setNotificationHidden(all, notification.id, true));
  }

  @Action(NotificationsActions.HideAllNotification)
  hideAll(context: Context) {
    changeLists(context, all => Lists.setAllNotificationsHidden(all, true));
  }

  @Action(NotificationsActions.HideNotificationsByProgramId)
  hideOfTeam(context: Context, { programId }: NotificationsActions.HideNotificationsByProgramId) {
    changeLists(context, all => Lists.setProgramNotificationsHidden(all, programId, true));
  }

  @Action(NotificationsActions.UndoHideNotification)
  undoHide(context: Context, { notification }: NotificationsActions.UndoHideNotification) {
    if (isMadeHere(notification)) return;
    changeLists(context, all => Lists.setNotificationHidden(all, notification.id, false));
    context.dispatch(new NotificationsActions.GetCount());
  }

  @Action(NotificationsActions.UndoHideAllNotification)
  undoHideAll(context: Context, { countNotifications }: NotificationsActions.UndoHideAllNotification) {
    changeLists(context, all => Lists.setAllNotificationsHidden(all, false, countNotifications));
    context.dispatch(new NotificationsActions.GetCount());
  }

  @Action(NotificationsActions.UndoHideNotificationsByProgramId)
  undoHideOfTeam(
    context: Context,
    { programId, notificationCount }: NotificationsActions.UndoHideNotificationsByProgramId,
  ) {
    changeLists(context, all => Lists.setProgramNotificationsHidden(all, programId, false, notificationCount));
    context.dispatch(new NotificationsActions.GetCount());
  }

  /** The hub tells of every deletion too, unless it is away. */
  @Action(NotificationsActions.DeleteNotification)
  delete(context: Context, { notification }: NotificationsActions.DeleteNotification) {
    if (isMadeHere(notification)) return;
    const { id, programId = null } = notification;
    const isNextNeeded = heldOf(context, programId).filter(Lists.isVisible).length < Lists.firstPage;
    const reply = isNextNeeded ? this.api.deleteAndLoadNextNotification(id) : this.api.deleteNotification(id);
    return reply.pipe(tap(() => changeLists(context, all => Lists.removeNotifications(all, [id]))));
  }

  @Action(NotificationsActions.NotificationsDeleteAllNotifications)
  deleteAll(context: Context) {
    return this.api
      .deleteAllNotifications()
      .pipe(tap(() => changeLists(context, all => all.map(Lists.forgetDismissed))));
  }

  @Action(NotificationsActions.NotificationsDeleteNotificationsByProgramId)
  deleteOfTeam(context: Context, { programId }: NotificationsActions.NotificationsDeleteNotificationsByProgramId) {
    return this.api
      .deleteNotificationsByProgramId(programId)
      .pipe(tap(() => changeLists(context, all => Lists.changeList(all, programId, Lists.forgetDismissed))));
  }

  @Action(NotificationsActions.GetNotificationsSettings)
  getSettings({ patchState }: Context) {
    return this.forPerson(this.api.getNotificationSettings()).pipe(
      tap(stored => {
        const teamIds = this.store.selectSnapshot(CurrentUserState.teamIds);
        patchState({ settings: NotificationHelper.updateNotificationSettings(teamIds, stored ?? []) });
      }),
    );
  }

  @Action(NotificationsActions.SaveNotificationSettings)
  saveSetting(context: Context, { notificationSettings: sent }: NotificationsActions.SaveNotificationSettings) {
    const held = settingsOf(context, sent.programId).filter(
      ({ notificationType }) => notificationType === sent.notificationType,
    );
    return this.saveSettings(context, held, sent.isNotificationInactive, () => [sent]);
  }

  @Action(NotificationsActions.DisableNotificationsByProgramId)
  disableTeam(
    context: Context,
    { payload: isDisabled, programId }: NotificationsActions.DisableNotificationsByProgramId,
  ) {
    const held = settingsOf(context, programId);
    return held.length ? this.saveSettings(context, held, isDisabled) : undefined;
  }

  @Action(NotificationsActions.SetOpenedProgramId)
  setOpenedProgram({ patchState }: Context, { payload }: NotificationsActions.SetOpenedProgramId) {
    patchState({ openedProgramId: payload });
  }

  /** Who opens another team's settings has no use for the former one's features. */
  @Action(NotificationsActions.GetOpenedProgramFeatures, { cancelUncompleted: true })
  getOpenedProgramFeatures({ patchState }: Context, { payload }: NotificationsActions.GetOpenedProgramFeatures) {
    return this.featuresApi
      .getByProgramId(payload)
      .pipe(tap(openedProgramFeatures => patchState({ openedProgramFeatures })));
  }

  @Action(NotificationsActions.SetOnlySettingsOpened)
  setOnlySettingsOpened({ patchState }: Context, { payload }: NotificationsActions.SetOnlySettingsOpened) {
    patchState({ onlySettingsOpened: payload });
  }

  @Action(HubActions.HubAddNotifications)
  receive(context: Context, { payload }: HubActions.HubAddNotifications) {
    changeLists(context, all => Lists.receiveNotification(all, payload));
    context.dispatch(new NotificationsActions.GetCount());
    if (this.isBannerWanted(context, payload)) context.dispatch(new AddNewBannerNotification(payload));
  }

  @Action(HubActions.HubLazyLoadNotifications)
  receiveNext(context: Context, { notifications }: HubActions.HubLazyLoadNotifications) {
    changeLists(context, all => Lists.mergeNotifications(all, notifications));
  }

  /** Those that aren't held here count as well. */
  @Action(HubActions.HubDeleteNotificationByIds)
  followDeletion(context: Context, { payload }: HubActions.HubDeleteNotificationByIds) {
    changeLists(context, all => Lists.removeNotifications(all, payload));
    context.dispatch(new NotificationsActions.GetCount());
  }

  @Action(HubActions.HubDeleteAllNotifications)
  followDeletionOfAll(context: Context) {
    changeLists(context, all => all.map(Lists.emptyList));
    context.dispatch(new NotificationsActions.GetCount());
  }

  @Action(HubActions.HubDeleteNotificationsByProgramId)
  followDeletionOfTeam(context: Context, { programId }: HubActions.HubDeleteNotificationsByProgramId) {
    changeLists(context, all => Lists.changeList(all, programId, Lists.emptyList));
  }

  @Action(HubActions.HubUpdateNotificationSettings)
  followSettings(context: Context, { payload }: HubActions.HubUpdateNotificationSettings) {
    changeSettings(
      context,
      held =>
        payload.find(
          ({ programId, notificationType }) =>
            programId === held.programId && notificationType === held.notificationType,
        ) ?? held,
    );
  }

  @Action(HubActions.HubUpdateNotificationSilentData)
  followSilentData({ patchState }: Context, { payload }: HubActions.HubUpdateNotificationSilentData) {
    patchState({ notificationSilentData: payload });
  }

  @Action(HubActions.HubSetStatus)
  followConnection(context: Context, { payload: status }: HubActions.HubSetStatus) {
    if (status === HubConnectionStatus.Connected) return;
    this.interruptions += 1;
    if (Lists.findNewestTime(context.getState().all)) this.hasMissedEvents = true;
    else if (status === HubConnectionStatus.Disconnected) this.loadWithoutHub(context);
  }

  /** Its failure is the synchronization's, which is then tried again. */
  @Action(HubActions.HubSynchronization)
  catchUp({ dispatch }: Context) {
    this.isLoaded = true;
    return dispatch([new NotificationsActions.SyncNotifications(), new NotificationsActions.GetCount()]).pipe(
      tap({ error: () => (this.isLoaded = false) }),
    );
  }

  /** The server leaves out what comes from a feature that the team has switched off. */
  @Action(HubActions.HubUpdateProgramFeatures)
  followFeatures(context: Context, { payload }: HubActions.HubUpdateProgramFeatures) {
    const { programId } = payload;
    if (!Lists.findList(context.getState().all, programId)) return;
    const types = FeatureNotificationTypes.getDisabledNotificationTypes(payload);
    changeLists(context, all => Lists.removeTypes(all, programId, types));
    context.dispatch([
      new NotificationsActions.GetCount(),
      new NotificationsActions.NotificationsGetPersonNotifications(programId),
    ]);
  }

  /** Where the hub can't be reached, nothing else would fill the bell. */
  private loadWithoutHub(context: Context) {
    if (!this.isLoaded && this.store.selectSnapshot(CurrentUserState.user)) this.catchUp(context).subscribe();
  }

  private fetchSince(context: Context, time: number) {
    return this.forPerson(this.api.sync(time)).pipe(
      tap(fetched => changeLists(context, all => Lists.mergeNotifications(all, fetched ?? []))),
    );
  }

  private openCurrentTeam({ dispatch }: Context) {
    const teamId = this.store.selectSnapshot(CurrentUserState.currentTeamId);
    dispatch([
      new NotificationsActions.NotificationsGetPersonNotifications(teamId),
      new NotificationsActions.SetOpenedProgramId(teamId),
    ]);
  }

  private isBannerWanted({ getState }: Context, { bannerMessage, programId }: Notification) {
    const { silentUntilTime = 0 } = getState().notificationSilentData ?? {};
    const availability = this.store.selectSnapshot(CurrentUserState.userAvailabilityStatus);
    return (
      !!bannerMessage && !!programId && now() > silentUntilTime && availability !== AvailabilityStatus.DoNotDisturb
    );
  }

  /** The switches show the change at once, and go back when the server refuses it. */
  private saveSettings(
    context: Context,
    former: NotificationSetting[],
    isNotificationInactive: boolean,
    toSend = (changed: NotificationSetting[]) => changed,
  ) {
    const changed = former.map(setting => new NotificationSetting({ ...setting, isNotificationInactive }));
    replaceSettings(context, former, changed);
    return this.api
      .saveNotificationSettings(toSend(changed))
      .pipe(
        tap({ error: () => replaceSettings(context, changed, former) }),
        this.failures.say('NOTIFICATIONS.SETTINGS_NOT_SAVED'),
      );
  }

  /** A reply that comes when somebody else has signed in is none of theirs. */
  private forPerson<Reply>(reply: Observable<Reply>) {
    const personId = () => this.store.selectSnapshot(CurrentUserState.userId);
    return personId() ? reply.pipe(whileSame(personId)) : reply;
  }
}

function now() {
  return Math.floor(Date.now() / 1000);
}

/** It belongs to the device, not to the server's lists. */
function isMadeHere({ notificationType }: Notification) {
  return notificationType === NotificationType.UpdateApplication;
}

function changeLists(
  { getState, patchState }: Context,
  change: (all: ProgramNotifications[]) => ProgramNotifications[],
) {
  patchState({ all: change(getState().all) });
}

function noteReading({ getState, patchState }: Context, programId: number | null, outcome: 'done' | 'failed') {
  patchState({ readings: new Map(getState().readings).set(programId, outcome) });
}

function heldOf({ getState }: Context, programId: number | null) {
  return Lists.findList(getState().all, programId)?.notifications ?? [];
}

/** The panel's groups are the days as seen from today. */
function regroup(context: Context) {
  changeLists(context, all => all.map(list => new ProgramNotifications(list)));
}

function settingsOf({ getState }: Context, programId: number) {
  return getState().settings.find(entry => entry.programId === programId)?.settings ?? [];
}

function changeSettings(
  { getState, patchState }: Context,
  change: (setting: NotificationSetting) => NotificationSetting,
) {
  patchState({
    settings: getState().settings.map(entry => ({ ...entry, settings: entry.settings.map(change) })),
  });
}

/** Settings that have been changed again since stay as they are. */
function replaceSettings(context: Context, held: NotificationSetting[], replacements: NotificationSetting[]) {
  const replacementOf = new Map(held.map((setting, index) => [setting, replacements[index]]));
  changeSettings(context, setting => replacementOf.get(setting) ?? setting);
}
