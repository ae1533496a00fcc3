export const toastContainerId = 'toast-overlay-container';

export enum ToastPosition {
  Bottom = 'toast-bottom-right',
  AboveMenu = 'toast-bottom-right-elevated',
}
