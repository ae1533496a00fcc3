export class ShowSuccessToastr {
  static readonly type = '[ToastNotification] Show success toastr';
  constructor(readonly payload: string) {}
}

export class ShowErrorToastr {
  static readonly type = '[ToastNotification] Show error toastr';
  constructor(readonly payload: string) {}
}

/** Closes all error toasts. Dispatched when their messages no longer apply. */
export class CloseErrorToastrs {
  static readonly type = '[ToastNotification] Close error toastrs';
}
