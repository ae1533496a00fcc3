import { Injectable } from '@angular/core';
import { Action, State, type StateContext, createPropertySelectors } from '@ngxs/store';
import { SetCanSaveFlag, SetDashboardEditorToolbarVisible } from './dashboard-layout.actions';
import { DASHBOARD_LAYOUT_STATE, type DashboardLayoutStateModel } from './dashboard.token';

type Context = StateContext<DashboardLayoutStateModel>;

const fields = createPropertySelectors<DashboardLayoutStateModel>(DASHBOARD_LAYOUT_STATE);

@State<DashboardLayoutStateModel>({
  name: DASHBOARD_LAYOUT_STATE,
  defaults: { dashboardEditorToolbarVisible: false, canSave: true },
})
@Injectable()
export class DashboardLayoutState {
  static readonly dashboardEditorToolbarVisible = fields.dashboardEditorToolbarVisible;
  static readonly canSave = fields.canSave;

  @Action(SetDashboardEditorToolbarVisible)
  setEditorToolbarVisible({ patchState }: Context, { payload }: SetDashboardEditorToolbarVisible) {
    patchState({ dashboardEditorToolbarVisible: payload });
  }

  @Action(SetCanSaveFlag)
  setCanSave({ patchState }: Context, { payload }: SetCanSaveFlag) {
    patchState({ canSave: payload });
  }
}
