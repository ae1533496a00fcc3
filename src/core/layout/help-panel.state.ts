import { Injectable } from '@angular/core';
import { Action, Selector, State, type StateContext } from '@ngxs/store';
import * as HelpPanelActions from './help-panel.actions';

export interface HelpPanelStateModel {
  isOpened: boolean;
}

@State<HelpPanelStateModel>({ name: 'helpPanelState', defaults: { isOpened: false } })
@Injectable()
export class HelpPanelState {
  @Selector()
  static isOpened(state: HelpPanelStateModel) {
    return state.isOpened;
  }

  @Action(HelpPanelActions.OpenHelp)
  openHelp({ patchState }: StateContext<HelpPanelStateModel>) {
    patchState({ isOpened: true });
  }

  @Action(HelpPanelActions.CloseHelp)
  closeHelp({ patchState }: StateContext<HelpPanelStateModel>) {
    patchState({ isOpened: false });
  }
}
