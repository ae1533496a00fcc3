import { Injectable } from '@angular/core';
import { Action, Selector, State, type StateContext } from '@ngxs/store';
import { ManageProcessStep } from './manage-process-step';
import { SetStep } from './manage-process.actions';

export interface ManageProcessStateModel {
  currentStep: ManageProcessStep;
}

@State<ManageProcessStateModel>({ name: 'manageProcess', defaults: { currentStep: ManageProcessStep.Complete } })
@Injectable()
export class ManageProcessState {
  @Selector()
  static currentStep({ currentStep }: ManageProcessStateModel) {
    return currentStep;
  }

  @Action(SetStep)
  setStep({ setState }: StateContext<ManageProcessStateModel>, { payload }: SetStep) {
    setState({ currentStep: payload });
  }
}
