import { Directive, ElementRef, type OnChanges, type OnDestroy, type Signal, inject } from '@angular/core';

const holdTime = 500;

/** The ground of what waits for a resting finger. It listens only while it is active. */
@Directive()
export abstract class TouchBaseDirective implements OnChanges, OnDestroy {
  protected readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  abstract readonly isActive: Signal<boolean>;

  private listening?: AbortController;
  private timer?: ReturnType<typeof setTimeout>;

  ngOnChanges() {
    this.removeListeners();
    if (this.isActive()) this.initListeners();
  }

  ngOnDestroy() {
    this.removeListeners();
  }

  protected abstract onTouchStart(start: TouchEvent): void;
  protected abstract onTouchEnd(end: TouchEvent): void;
  /** The finger has moved, or the browser has taken the touch for itself. */
  protected abstract endPress(): void;

  protected whenHeld(act: () => void) {
    this.stopTimer();
    this.timer = setTimeout(act, holdTime);
  }

  protected stopTimer() {
    clearTimeout(this.timer);
  }

  protected removeListeners() {
    this.listening?.abort();
    this.stopTimer();
  }

  private initListeners() {
    const { signal } = (this.listening = new AbortController());
    this.element.addEventListener('touchstart', start => this.onTouchStart(start), { signal, passive: true });
    this.element.addEventListener('touchend', end => this.onTouchEnd(end), { signal });
    this.element.addEventListener('touchmove', () => this.endPress(), { signal, passive: true });
    this.element.addEventListener('touchcancel', () => this.endPress(), { signal });
    // The browser's own menu would end the touch before its time.
    this.element.addEventListener('contextmenu', menu => menu.preventDefault(), { signal });
  }
}
