import { DestroyRef, ElementRef, type Signal, afterRenderEffect, inject } from '@angular/core';

/** The keyboard follows each new content into the panel, and goes back to where it came from when the panel closes. */
export function leadFocusThroughPanel(content: Signal<unknown>) {
  const panel = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  let origin: HTMLElement | undefined;

  function giveBack() {
    const focused = document.activeElement;
    if (focused === document.body || panel.contains(focused)) origin?.focus({ preventScroll: true });
    origin = undefined;
  }

  afterRenderEffect(() => {
    if (!content()) return giveBack();
    const focused = document.activeElement as HTMLElement;
    if (focused !== document.body && !panel.contains(focused)) origin = focused;
    panel.focus({ preventScroll: true });
  });
  inject(DestroyRef).onDestroy(giveBack);
}
