import { AppConstants } from '~/core/build/app-constants';
import { BrowserHelper } from '~/core/helpers/browser.helper';

/** There Enter breaks the line, emoji come from the keyboard, and moving the focus opens or closes it. */
export function hasTouchKeyboard() {
  return AppConstants.isNative || BrowserHelper.isTouchDevice();
}
