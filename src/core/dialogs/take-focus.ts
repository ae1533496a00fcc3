export const openMenuButton = () => document.querySelector<HTMLElement>('.mat-mdc-menu-trigger[aria-expanded="true"]');

/**
 * How a dialog takes the focus and gives it back. What is typed right after the click belongs to the dialog. The entry
 * of a menu that has opened it is gone when it closes: the menu's button gets the focus.
 */
export function takeFocus() {
  return { delayFocusTrap: false, restoreFocus: openMenuButton() ?? true };
}
