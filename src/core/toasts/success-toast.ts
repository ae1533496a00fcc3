import { inject } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { ShowSuccessToastr } from './toast-notification.actions';

/** Gives a function that makes the action which tells of a success, in the words of a key. */
export function injectSuccessToast() {
  const translate = inject(TranslateService);
  return (key: string) => new ShowSuccessToastr(translate.instant(key));
}
