import type { ToastrService } from 'ngx-toastr';

/** Before a toast opens: when many come at once, the library alone closes one and shows the others late. */
export function makeRoom(toastr: ToastrService) {
  const { toasts, toastrConfig } = toastr;
  while (toasts.length >= toastrConfig.maxOpened) toastr.remove(toasts[0].toastId);
}
