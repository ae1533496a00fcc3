import { Injectable, inject } from '@angular/core';
import { Action, Selector, State, type StateContext } from '@ngxs/store';
import { patch } from '@ngxs/store/operators';
import { tap } from 'rxjs';
import type { SystemNotification } from './system-notification';
import { SystemNotificationApiService } from './system-notification-api.service';
import * as SystemNotificationActions from './system-notification.actions';
import { removeItems, updateItems } from '~/core/store/list-operators';

export interface SystemNotificationStateModel {
  systemNotificationList: SystemNotification[];
}

type Context = StateContext<SystemNotificationStateModel>;

@State<SystemNotificationStateModel>({ name: 'systemNotificationState', defaults: { systemNotificationList: [] } })
@Injectable()
export class SystemNotificationState {
  private readonly api = inject(SystemNotificationApiService);

  @Selector()
  static systemNotificationList({ systemNotificationList }: SystemNotificationStateModel) {
    return systemNotificationList;
  }

  @Action(SystemNotificationActions.GetSystemNotificationList, { cancelUncompleted: true })
  load({ patchState }: Context, { model }: SystemNotificationActions.GetSystemNotificationList) {
    return this.api
      .getSystemNotificationList(model)
      .pipe(tap(list => patchState({ systemNotificationList: list ?? [] })));
  }

  @Action(SystemNotificationActions.CreateSystemNotification)
  create({ setState }: Context, { systemNotification }: SystemNotificationActions.CreateSystemNotification) {
    return this.api
      .createSystemNotification(systemNotification)
      .pipe(tap(created => setState(patch({ systemNotificationList: insertByTime(created) }))));
  }

  @Action(SystemNotificationActions.UpdateSystemNotification)
  update({ setState }: Context, { systemNotification }: SystemNotificationActions.UpdateSystemNotification) {
    return this.api
      .updateSystemNotification(systemNotification)
      .pipe(tap(updated => setState(patch({ systemNotificationList: replace(updated) }))));
  }

  @Action(SystemNotificationActions.DeleteSystemNotifications)
  delete({ setState, dispatch }: Context, { ids, search }: SystemNotificationActions.DeleteSystemNotifications) {
    return this.api.deleteSystemNotifications(ids).pipe(
      tap(() => {
        setState(patch({ systemNotificationList: removeItems<SystemNotification>(({ id }) => ids.includes(id)) }));
        dispatch(new SystemNotificationActions.GetSystemNotificationList(search));
      }),
    );
  }
}

/** A list that has the latest first stays so. */
function insertByTime(created: SystemNotification) {
  return (list: readonly SystemNotification[]) => {
    const index = list.findIndex(({ sendTime }) => sendTime <= created.sendTime);
    return list.toSpliced(index < 0 ? list.length : index, 0, created);
  };
}

function replace(updated: SystemNotification) {
  return updateItems<SystemNotification>(
    ({ id }) => id === updated.id,
    () => updated,
  );
}
