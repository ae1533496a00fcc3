import { Injectable } from '@angular/core';
import { Action, Selector, State, type StateContext } from '@ngxs/store';
import * as GroupsActions from './groups.actions';
import { ViewMode } from '~/core/enums/layout';

export interface GroupsViewStateModel {
  isEditMode: boolean;
  /** Whether the members of a group are shown as tiles or as a table. */
  mode: ViewMode;
}

type Context = StateContext<GroupsViewStateModel>;

@State<GroupsViewStateModel>({ name: 'groupsViewState', defaults: { isEditMode: false, mode: ViewMode.Grid } })
@Injectable()
export class GroupsViewState {
  @Selector()
  static isEditMode({ isEditMode }: GroupsViewStateModel) {
    return isEditMode;
  }

  @Selector()
  static mode({ mode }: GroupsViewStateModel) {
    return mode;
  }

  @Action(GroupsActions.SetGroupsEditMode)
  setEditMode({ patchState }: Context, { value }: GroupsActions.SetGroupsEditMode) {
    patchState({ isEditMode: value });
  }

  @Action(GroupsActions.SwitchGroupsMode)
  toggleViewMode({ getState, patchState }: Context) {
    patchState({ mode: getState().mode === ViewMode.Grid ? ViewMode.List : ViewMode.Grid });
  }
}
