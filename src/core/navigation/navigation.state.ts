import { Injectable, inject } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { Action, State, type StateContext } from '@ngxs/store';
import { tap } from 'rxjs';
import * as NavigationActions from './navigation.actions';
import { NavigationService } from './navigation.service';
import { AppConstants } from '~/core/build/app-constants';
import { BrowserHelper } from '~/core/helpers/browser.helper';
import { ShowErrorToastr } from '~/core/toasts/toast-notification.actions';
import { IpcService } from '~/hub/ipc/ipc.service';

/** Without a network a browser would show its own error in the client's place; shells hold the pages themselves. */
const comesFromNetwork = !AppConstants.isNative && !AppConstants.isDesktopShell;

@State({ name: 'navigation', defaults: {} })
@Injectable()
export class NavigationState {
  private readonly navigation = inject(NavigationService);
  private readonly ipc = inject(IpcService);
  private readonly translate = inject(TranslateService);

  /** Nothing that is being stored, or removed, is cut off by the next page. */
  @Action(NavigationActions.NavigateTo)
  navigateTo({ dispatch }: StateContext<object>, { payload }: NavigationActions.NavigateTo) {
    if (comesFromNetwork && !BrowserHelper.isOnline()) {
      return dispatch(new ShowErrorToastr(this.translate.instant('TOASTR_NOTIFICATION.PAGE_FAILED')));
    }
    return this.ipc.whenSaved().pipe(tap(() => this.navigation.goTo(payload)));
  }

  @Action(NavigationActions.OpenInWindow)
  openInWindow(_: unknown, { payload }: NavigationActions.OpenInWindow) {
    this.navigation.open(payload);
  }
}
