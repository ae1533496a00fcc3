import { DestroyRef, ElementRef, type Signal, afterRenderEffect, inject } from '@angular/core';

/** Focuses the panel whenever its content changes, and restores the previous focus when the panel closes. */
export function focusPanelWhileOpen(content: Signal<unknown>) {
  const panel = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  let previousFocus: HTMLElement | undefined;

  function restorePreviousFocus() {
    const focused = document.activeElement;
    if (focused === document.body || panel.contains(focused)) previousFocus?.focus({ preventScroll: true });
    previousFocus = undefined;
  }

  afterRenderEffect(() => {
    if (!content()) return restorePreviousFocus();
    const focused = document.activeElement as HTMLElement;
    if (focused !== document.body && !panel.contains(focused)) previousFocus = focused;
    panel.focus({ preventScroll: true });
  });
  inject(DestroyRef).onDestroy(restorePreviousFocus);
}
