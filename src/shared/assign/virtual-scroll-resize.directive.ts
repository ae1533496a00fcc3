import { CdkVirtualScrollViewport } from '@angular/cdk/scrolling';
import { Directive, type OnDestroy, type OnInit, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';

/** Milliseconds without a change of size before the list is measured. */
const delay = 10;

/**
 * The kit measures a virtual list when the window changes; a list also grows and shrinks with what is around it.
 * Its lines are drawn anew while it scrolls: a browser that held on to one of them would scroll it back.
 * One that was hidden comes back as it was left.
 */
@Directive({ selector: 'cdk-virtual-scroll-viewport', host: { style: 'overflow-anchor: none' } })
export class VirtualScrollResizeDirective implements OnInit, OnDestroy {
  private readonly viewport = inject(CdkVirtualScrollViewport, { self: true });
  private readonly list = this.viewport.elementRef.nativeElement;
  private readonly observer = new ResizeObserver(() => this.follow());
  private timer?: ReturnType<typeof setTimeout>;
  private place = 0;
  private wasHidden = false;

  private get isHidden() {
    return !this.list.clientHeight;
  }

  constructor() {
    this.viewport
      .elementScrolled()
      .pipe(takeUntilDestroyed())
      .subscribe(() => {
        if (!this.isHidden) this.place = this.list.scrollTop;
      });
  }

  ngOnInit() {
    this.observer.observe(this.list);
  }

  ngOnDestroy() {
    this.observer.disconnect();
    clearTimeout(this.timer);
  }

  private follow() {
    const { isHidden } = this;
    if (this.wasHidden && !isHidden) this.list.scrollTop = this.place;
    this.wasHidden = isHidden;
    clearTimeout(this.timer);
    if (!isHidden) this.timer = setTimeout(() => this.viewport.checkViewportSize(), delay);
  }
}
