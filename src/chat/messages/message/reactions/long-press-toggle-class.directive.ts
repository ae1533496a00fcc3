import { Directive, input } from '@angular/core';
import { TouchBaseDirective } from '~/chat/messages/shared/touch-base.directive';

/** Adds the class `long-press` on a long press, and removes it at the next touch anywhere on the page. */
@Directive({ selector: '[longPressToggleClass]' })
export class LongPressToggleClassDirective extends TouchBaseDirective {
  readonly isActive = input(false, { alias: 'longPressToggleClass' });

  private pageListeners?: AbortController;

  protected waitForLongPress() {
    this.startHoldTimer(() => {
      const pageListeners = new AbortController();
      const options = { signal: pageListeners.signal, passive: true };
      this.pageListeners = pageListeners;
      this.element.classList.add('long-press');
      // The next touch anywhere on the page ends the long press.
      for (const type of ['touchstart', 'touchmove']) {
        document.addEventListener(type, () => this.endLongPress(), options);
      }
    });
  }

  protected endTouch() {
    this.cancelHoldTimer();
  }

  protected endLongPress() {
    this.cancelHoldTimer();
    this.pageListeners?.abort();
    this.element.classList.remove('long-press');
  }

  protected override removeListeners() {
    super.removeListeners();
    this.endLongPress();
  }
}
