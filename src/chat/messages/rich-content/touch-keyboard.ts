import { AppConstants } from '~/core/build/app-constants';
import { BrowserHelper } from '~/core/helpers/browser.helper';

/**
 * Whether the device has an on-screen keyboard. On such devices, Enter inserts a line break, the keyboard itself offers
 * emoji, and focusing a text field opens the keyboard.
 */
export function hasTouchKeyboard() {
  return AppConstants.isNative || BrowserHelper.isTouchDevice();
}
