import { Injectable, inject } from '@angular/core';
import { Action, Actions, type NgxsOnInit, Selector, State, type StateContext, ofActionErrored } from '@ngxs/store';
import * as HaveChangesActions from './have-changes.actions';
import { SetCurrentTeamForUser } from '~/core/session/current-user.actions';

export interface HaveChangesStateModel {
  isEditComponent: boolean;
  requestedTeamId: number | null;
  isHaveChanges: boolean;
  isGuardDisabled: boolean;
}

type Context = StateContext<HaveChangesStateModel>;

@State<HaveChangesStateModel>({
  name: 'haveChanges',
  defaults: { isEditComponent: false, requestedTeamId: null, isHaveChanges: false, isGuardDisabled: false },
})
@Injectable()
export class HaveChangesState implements NgxsOnInit {
  private readonly actions$ = inject(Actions);

  @Selector()
  static isEditComponent(state: HaveChangesStateModel) {
    return state.isEditComponent;
  }

  @Selector()
  static requestedTeamId(state: HaveChangesStateModel) {
    return state.requestedTeamId;
  }

  @Selector()
  static isHaveChanges(state: HaveChangesStateModel) {
    return state.isHaveChanges;
  }

  @Selector()
  static isGuardDisabled(state: HaveChangesStateModel) {
    return state.isGuardDisabled;
  }

  /**
   * Turns the confirmation dialogs on again if another team can't be opened, because the page then stays open. They are
   * turned off when the user agrees to lose unsaved changes.
   */
  ngxsOnInit({ patchState }: Context) {
    this.actions$.pipe(ofActionErrored(SetCurrentTeamForUser)).subscribe(() => patchState({ isGuardDisabled: false }));
  }

  @Action(HaveChangesActions.SetIsEditComponent)
  setIsEditComponent({ patchState }: Context, { payload }: HaveChangesActions.SetIsEditComponent) {
    patchState({ isEditComponent: payload });
  }

  @Action(HaveChangesActions.SetRequestedTeamId)
  setRequestedTeamId({ patchState }: Context, { payload }: HaveChangesActions.SetRequestedTeamId) {
    patchState({ requestedTeamId: payload });
  }

  @Action(HaveChangesActions.SetupIsHaveChanges)
  setupIsHaveChanges({ patchState }: Context, { payload }: HaveChangesActions.SetupIsHaveChanges) {
    patchState({ isHaveChanges: payload });
  }

  @Action(HaveChangesActions.SetIsDisableGuard)
  setIsDisableGuard({ patchState }: Context, { payload }: HaveChangesActions.SetIsDisableGuard) {
    patchState({ isGuardDisabled: payload });
  }
}
