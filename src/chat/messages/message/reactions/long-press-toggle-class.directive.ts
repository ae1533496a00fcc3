import { Directive, input } from '@angular/core';
import { TouchBaseDirective } from '~/chat/messages/shared/touch-base.directive';

/** Adds the class `long-press` on a long press, and removes it when the finger moves or the page is touched again. */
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
      // Keep the class when the finger is lifted. Remove it when the finger moves, or at the next touch on the page.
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
