import { CdkVirtualScrollViewport } from '@angular/cdk/scrolling';
import { Directive, type OnDestroy, type OnInit, inject } from '@angular/core';

/** Milliseconds without a change of size before the list is measured. */
const delay = 10;

/**
 * The kit measures a virtual list when the window changes; a list also grows and shrinks with what is around it.
 * Its lines are drawn anew while it scrolls: a browser that held on to one of them would scroll it back.
 */
@Directive({ selector: 'cdk-virtual-scroll-viewport', host: { style: 'overflow-anchor: none' } })
export class VirtualScrollResizeDirective implements OnInit, OnDestroy {
  private readonly viewport = inject(CdkVirtualScrollViewport, { self: true });
  private readonly observer = new ResizeObserver(() => this.measureSoon());
  private timer?: ReturnType<typeof setTimeout>;

  ngOnInit() {
    this.observer.observe(this.viewport.elementRef.nativeElement);
  }

  ngOnDestroy() {
    this.observer.disconnect();
    clearTimeout(this.timer);
  }

  private measureSoon() {
    clearTimeout(this.timer);
    this.timer = setTimeout(() => this.viewport.checkViewportSize(), delay);
  }
}
