import { Injectable, inject } from '@angular/core';
import { Action, State } from '@ngxs/store';
import * as NavigationActions from './navigation.actions';
import { NavigationService } from './navigation.service';

@State({ name: 'navigation', defaults: {} })
@Injectable()
export class NavigationState {
  private readonly navigation = inject(NavigationService);

  @Action(NavigationActions.NavigateTo)
  navigateTo(_: unknown, { payload }: NavigationActions.NavigateTo) {
    this.navigation.goTo(payload);
  }

  @Action(NavigationActions.OpenInWindow)
  openInWindow(_: unknown, { payload }: NavigationActions.OpenInWindow) {
    this.navigation.open(payload);
  }
}
