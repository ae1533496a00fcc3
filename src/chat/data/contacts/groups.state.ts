import { Injectable, inject } from '@angular/core';
import { Action, Selector, State, type StateContext } from '@ngxs/store';
import { tap } from 'rxjs';
import { ChatApiService } from '../chat-api.service';
import { LoadAllGroups } from '../chat-groups.actions';
import { SortHelper } from '~/core/helpers/sort.helper';
import type { Group } from '~/core/models/group';
import { putLast } from '~/core/store/list-operators';
import { HubAddChatGroups, HubRemoveChatGroups, HubSynchronization, HubUpdateChatGroups } from '~/hub/hub.actions';

export interface GroupsStateModel {
  /** Of all the person's teams. */
  allGroups: Group[];
  /** The server's whole list has come; the hub may bring single groups before. */
  isLoaded: boolean;
}

type Context = StateContext<GroupsStateModel>;

@State<GroupsStateModel>({ name: 'groupsState', defaults: { allGroups: [], isLoaded: false } })
@Injectable()
export class GroupsState {
  private readonly api = inject(ChatApiService);

  @Selector()
  static allGroups({ allGroups }: GroupsStateModel) {
    return allGroups;
  }

  @Action(LoadAllGroups)
  load({ getState, patchState }: Context) {
    if (getState().isLoaded) return;
    return this.api.getAllGroups().pipe(tap(groups => patchState({ allGroups: groups ?? [], isLoaded: true })));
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
