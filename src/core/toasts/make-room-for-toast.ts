import type { ActiveToast, ToastrService } from 'ngx-toastr';
import type { BaseToastComponent } from './base-toast.component';

/**
 * Closes old toasts before a new one opens, so that the new one is shown immediately. The library alone would close
 * only one toast when many are opened at once.
 */
export function makeRoomForToast(toastr: ToastrService) {
  const { toasts, toastrConfig } = toastr;
  while (toasts.length >= toastrConfig.maxOpened) {
    const closable = toasts.filter(toast => !isPersistentToast(toast));
    const oldest = closable.find(toast => !isUnseenErrorToast(toast)) ?? closable[0] ?? toasts[0];
    toastr.remove(oldest.toastId);
  }
}

/** Whether the toast stays open until the user responds to it, like that of an incoming call. */
function isPersistentToast({ portal }: ActiveToast<unknown>) {
  return (portal.instance as BaseToastComponent).options().disableTimeOut === true;
}

/**
 * Whether the toast shows an error that the user hasn't seen yet, because the page is in the background. Also true for
 * any toast that has only just been opened.
 */
function isUnseenErrorToast({ portal }: ActiveToast<unknown>) {
  return (portal.instance as BaseToastComponent).state() === 'inactive';
}
