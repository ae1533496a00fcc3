import { Injectable, inject } from '@angular/core';
import { Action, type NgxsOnInit, Selector, State, type StateContext } from '@ngxs/store';
import { tap } from 'rxjs';
import { NotificationApiService } from './notification-api.service';
import { GetCount, SetOnlySettingsOpened } from './notifications.actions';
import type { NotificationCount } from '~/core/models/notification-count';
import { ProgramNotifications } from '~/core/models/program-notifications';
import {
  HubAddNotifications,
  HubDeleteAllNotifications,
  HubDeleteNotificationByIds,
  HubDeleteNotificationsByProgramId,
  HubSynchronization,
} from '~/hub/hub.actions';

export interface NotificationStateModel {
  /** One entry a team, and one without a team for what concerns none. */
  all: ProgramNotifications[];
  /** The settings panel was opened by itself, not from the list of notifications. */
  onlySettingsOpened: boolean;
}

type Context = StateContext<NotificationStateModel>;

@State<NotificationStateModel>({
  name: 'notificationState',
  defaults: {
    all: [new ProgramNotifications({ programId: null, notifications: [], count: 0 })],
    onlySettingsOpened: false,
  },
})
@Injectable()
export class NotificationState implements NgxsOnInit {
  private readonly api = inject(NotificationApiService);

  @Selector()
  static all({ all }: NotificationStateModel) {
    return all;
  }

  @Selector()
  static onlySettingsOpened({ onlySettingsOpened }: NotificationStateModel) {
    return onlySettingsOpened;
  }

  /** The bells count from the start. */
  ngxsOnInit({ dispatch }: Context) {
    dispatch(new GetCount());
  }

  @Action(GetCount)
  getCount({ getState, patchState }: Context) {
    return this.api.getCount().pipe(tap(counts => patchState({ all: applyCounts(getState().all, counts ?? []) })));
  }

  @Action([
    HubAddNotifications,
    HubDeleteNotificationByIds,
    HubDeleteAllNotifications,
    HubDeleteNotificationsByProgramId,
    HubSynchronization,
  ])
  countAgain({ dispatch }: Context) {
    return dispatch(new GetCount());
  }

  @Action(SetOnlySettingsOpened)
  setOnlySettingsOpened({ patchState }: Context, { payload }: SetOnlySettingsOpened) {
    patchState({ onlySettingsOpened: payload });
  }
}

/** Teams that the server no longer counts leave the list. */
function applyCounts(all: ProgramNotifications[], counts: NotificationCount[]) {
  const countOf = new Map(counts.map(({ programId, count }) => [programId, count]));
  const held = all.filter(({ programId }) => countOf.has(programId));
  const heldIds = new Set(held.map(({ programId }) => programId));
  return [
    ...held.map(entry => new ProgramNotifications({ ...entry, count: countOf.get(entry.programId) })),
    ...counts
      .filter(({ programId }) => !heldIds.has(programId))
      .map(({ programId, count }) => new ProgramNotifications({ programId, count, notifications: [] })),
  ];
}
