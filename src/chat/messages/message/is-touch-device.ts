import { AppConstants } from '~/core/build/app-constants';
import { BrowserHelper } from '~/core/helpers/browser.helper';

export function isTouchDevice() {
  return AppConstants.isNative || BrowserHelper.isTouchDevice();
}
