import { AppConstants } from '~/core/build/app-constants';
import { BrowserHelper } from '~/core/helpers/browser.helper';

/** Whether the device has an on-screen keyboard, which opens when a text field is focused. */
export function hasTouchKeyboard() {
  return AppConstants.isNative || BrowserHelper.isTouchDevice();
}
