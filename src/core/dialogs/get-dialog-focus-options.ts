export const findOpenMenuButton = () =>
  document.querySelector<HTMLElement>('.mat-mdc-menu-trigger[aria-expanded="true"]');

/** Returns options that move the focus into a dialog immediately, and back when the dialog closes. */
export function getDialogFocusOptions() {
  // `restoreFocus: true` returns the focus to the element that had it before. But a clicked menu item no longer exists
  // when the dialog closes, so the button of its menu gets the focus instead.
  return { delayFocusTrap: false, restoreFocus: findOpenMenuButton() ?? true };
}
