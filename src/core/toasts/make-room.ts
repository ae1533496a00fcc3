import type { ToastrService } from 'ngx-toastr';
import type { BaseToastComponent } from './base-toast.component';

/** Before a toast opens: when many come at once, the library alone closes one and shows the others late. */
export function makeRoom(toastr: ToastrService) {
  const { toasts, toastrConfig } = toastr;
  while (toasts.length >= toastrConfig.maxOpened) {
    // A failure that waits for somebody's return goes last.
    const oldest = toasts.find(({ portal }) => (portal.instance as BaseToastComponent).state() !== 'inactive');
    toastr.remove((oldest ?? toasts[0]).toastId);
  }
}
