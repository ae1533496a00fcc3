import { Injectable, inject } from '@angular/core';
import { Action, State } from '@ngxs/store';
import { tap } from 'rxjs';
import * as NavigationActions from './navigation.actions';
import { NavigationService } from './navigation.service';
import { IpcService } from '~/hub/ipc/ipc.service';

@State({ name: 'navigation', defaults: {} })
@Injectable()
export class NavigationState {
  private readonly navigation = inject(NavigationService);
  private readonly ipc = inject(IpcService);

  /** Nothing that is being stored, or removed, is cut off by the next page. */
  @Action(NavigationActions.NavigateTo)
  navigateTo(_: unknown, { payload }: NavigationActions.NavigateTo) {
    return this.ipc.whenSaved().pipe(tap(() => this.navigation.goTo(payload)));
  }

  @Action(NavigationActions.OpenInWindow)
  openInWindow(_: unknown, { payload }: NavigationActions.OpenInWindow) {
    this.navigation.open(payload);
  }
}
