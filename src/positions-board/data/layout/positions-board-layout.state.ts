import { Injectable } from '@angular/core';
import { Action, State, type StateContext, createPropertySelectors } from '@ngxs/store';
import { PositionsBoardLayoutSwitchMode } from './positions-board-layout.actions';
import { BOARD_LAYOUT_STATE, type PositionsBoardLayoutStateModel } from '../positions-board.token';
import { ViewMode } from '~/core/enums/layout';

@State<PositionsBoardLayoutStateModel>({ name: BOARD_LAYOUT_STATE, defaults: { mode: ViewMode.Grid } })
@Injectable()
export class PositionsBoardLayoutState {
  static readonly mode = createPropertySelectors<PositionsBoardLayoutStateModel>(BOARD_LAYOUT_STATE).mode;

  @Action(PositionsBoardLayoutSwitchMode)
  switchMode({ getState, patchState }: StateContext<PositionsBoardLayoutStateModel>) {
    patchState({ mode: getState().mode === ViewMode.Grid ? ViewMode.List : ViewMode.Grid });
  }
}
