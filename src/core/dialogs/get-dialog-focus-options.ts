export const findOpenMenuButton = () =>
  document.querySelector<HTMLElement>('.mat-mdc-menu-trigger[aria-expanded="true"]');

/**
 * Returns options that give a dialog the focus immediately, so that it receives the next key press. When a dialog that
 * was opened from a menu closes, the menu's button gets the focus, because the clicked menu item no longer exists.
 */
export function getDialogFocusOptions() {
  // `true` returns the focus to the element that had it before.
  return { delayFocusTrap: false, restoreFocus: findOpenMenuButton() ?? true };
}
