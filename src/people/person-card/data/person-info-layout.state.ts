import { Injectable } from '@angular/core';
import { Action, Selector, State, type StateContext } from '@ngxs/store';
import * as PersonInfoLayoutActions from './person-info-layout.actions';

export interface PersonInfoLayoutStateModel {
  isEditMode: boolean;
}

type Context = StateContext<PersonInfoLayoutStateModel>;

@State<PersonInfoLayoutStateModel>({ name: 'personInfoLayoutState', defaults: { isEditMode: false } })
@Injectable()
export class PersonInfoLayoutState {
  @Selector()
  static isEditMode({ isEditMode }: PersonInfoLayoutStateModel) {
    return isEditMode;
  }

  @Action(PersonInfoLayoutActions.EnterEditMode)
  enterEditMode({ patchState }: Context) {
    patchState({ isEditMode: true });
  }

  @Action(PersonInfoLayoutActions.LeaveEditMode)
  leaveEditMode({ patchState }: Context) {
    patchState({ isEditMode: false });
  }
}
