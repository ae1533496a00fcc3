import { inject } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { ShowSuccessToastr } from './toast-notification.actions';

/** Returns a function that creates the action for a success toast from a translation key. */
export function injectSuccessToastAction() {
  const translate = inject(TranslateService);
  return (key: string) => new ShowSuccessToastr(translate.instant(key));
}
