import { isFakeMousedownFromScreenReader } from '@angular/cdk/a11y';
import { BrowserHelper } from '~/core/helpers/browser.helper';

/**
 * Calls `act` if a screen reader has triggered the click, because screen readers can't double-click or hover. Does
 * nothing on touch devices, where an ordinary tap can look the same.
 */
export function runIfScreenReaderClick(event: MouseEvent, act: () => void) {
  const isOnControl = (event.target as Element).closest('a, button, input, label, [role=button], [role=link]');
  if (isOnControl || BrowserHelper.isTouchDevice() || !isFakeMousedownFromScreenReader(event)) return;
  // Focus the element, as a mouse click would do. If `act` opens a dialog, the focus returns here when the dialog is
  // closed.
  (event.currentTarget as HTMLElement).focus({ preventScroll: true });
  setTimeout(act);
}
