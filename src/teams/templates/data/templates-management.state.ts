import { Injectable } from '@angular/core';
import { Action, Selector, State, type StateContext } from '@ngxs/store';
import { SetTemplatesFilter } from './templates-management.actions';

export interface TemplatesManagementStateModel {
  showPublic: boolean;
  showPrivate: boolean;
}

/** The filter of the list of templates. */
@State<TemplatesManagementStateModel>({
  name: 'templatesManagementState',
  defaults: { showPublic: false, showPrivate: false },
})
@Injectable()
export class TemplatesManagementState {
  @Selector()
  static showPublic({ showPublic }: TemplatesManagementStateModel) {
    return showPublic;
  }

  @Selector()
  static showPrivate({ showPrivate }: TemplatesManagementStateModel) {
    return showPrivate;
  }

  @Action(SetTemplatesFilter)
  setFilter(
    { setState }: StateContext<TemplatesManagementStateModel>,
    { showPublic, showPrivate }: SetTemplatesFilter,
  ) {
    setState({ showPublic, showPrivate });
  }
}
