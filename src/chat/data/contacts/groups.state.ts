import { Injectable, inject } from '@angular/core';
import { Action, Selector, State, type StateContext } from '@ngxs/store';
import { tap } from 'rxjs';
import { ChatApiService } from '../chat-api.service';
import { LoadAllGroups } from '../chat-groups.actions';
import { SortHelper } from '~/core/helpers/sort.helper';
import type { Group } from '~/core/models/group';
import { putLast } from '~/core/store/list-operators';
import { type LoadStatus, followLoad } from '~/core/store/load-status';
import { HubAddChatGroups, HubRemoveChatGroups, HubSynchronization, HubUpdateChatGroups } from '~/hub/hub.actions';

export interface GroupsStateModel {
  /** Of all the person's teams. */
  allGroups: Group[];
  /** Of the server's whole list; the hub may bring single groups before. */
  status: LoadStatus;
}

type Context = StateContext<GroupsStateModel>;

@State<GroupsStateModel>({ name: 'groupsState', defaults: { allGroups: [], status: 'loading' } })
@Injectable()
export class GroupsState {
  private readonly api = inject(ChatApiService);

  @Selector()
  static allGroups({ allGroups }: GroupsStateModel) {
    return allGroups;
  }

  @Selector()
  static status({ status }: GroupsStateModel) {
    return status;
  }

  @Action(LoadAllGroups)
  load(context: Context) {
    if (context.getState().status === 'loaded') return;
    return this.api.getAllGroups().pipe(
      tap(groups => context.patchState({ allGroups: groups ?? [] })),
      followLoad(context, 'status'),
    );
  }

  @Action([HubAddChatGroups, HubUpdateChatGroups])
  addOrUpdate({ getState, patchState }: Context, { groups }: HubUpdateChatGroups) {
    patchState({ allGroups: putLast(groups)(getState().allGroups).sort(SortHelper.compareByNameFn) });
  }

  @Action(HubRemoveChatGroups)
  remove({ getState, patchState }: Context, { groupIds }: HubRemoveChatGroups) {
    patchState({ allGroups: getState().allGroups.filter(({ id }) => !groupIds.includes(id)) });
  }

  @Action(HubSynchronization)
  synchronize({ getState, patchState }: Context, { payload: { groups, removeGroupIds } }: HubSynchronization) {
    if (!groups?.length && !removeGroupIds?.length) return;
    patchState({ allGroups: putLast(groups ?? [], removeGroupIds ?? [])(getState().allGroups) });
  }
}
