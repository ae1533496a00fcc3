import { inject } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { Actions, ofActionDispatched } from '@ngxs/store';
import { map } from 'rxjs';
import { CloseLocalMenu, OpenLocalMenu } from './layout.actions';
import { AppConstants } from '~/core/build/app-constants';
import { BrowserHelper } from '~/core/helpers/browser.helper';

/**
 * Returns a signal that is true while a menu inside the page is open on a touch device. The list behind the menu
 * mustn't scroll then.
 */
export function injectIsScrollDisabled() {
  const isTouchDevice = AppConstants.isIOS || BrowserHelper.isTouchDevice();
  const isDisabled = inject(Actions).pipe(
    ofActionDispatched(OpenLocalMenu, CloseLocalMenu),
    map(action => isTouchDevice && action instanceof OpenLocalMenu),
  );
  return toSignal(isDisabled, { initialValue: false });
}
