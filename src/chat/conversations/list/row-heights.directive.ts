import {
  type CdkVirtualScrollViewport,
  VIRTUAL_SCROLL_STRATEGY,
  type VirtualScrollStrategy,
} from '@angular/cdk/scrolling';
import { Directive, type OnChanges, computed, forwardRef, input } from '@angular/core';
import { NEVER } from 'rxjs';

/** Pixels that are drawn above and below what is visible; more than anything that stands before the rows. */
const buffer = 300;

/** For a virtual list whose rows differ in height, but not by surprise. */
@Directive({
  selector: 'cdk-virtual-scroll-viewport[rowHeights]',
  providers: [{ provide: VIRTUAL_SCROLL_STRATEGY, useExisting: forwardRef(() => RowHeightsDirective) }],
})
export class RowHeightsDirective implements VirtualScrollStrategy, OnChanges {
  private viewport?: CdkVirtualScrollViewport;

  readonly rowHeights = input.required<readonly number[]>();
  /** The height of what scrolls with the rows, before and after them. */
  readonly extraHeight = input(0);
  readonly scrolledIndexChange = NEVER;

  /** Where each row begins, and where the last one ends. */
  private readonly tops = computed(() => {
    let top = 0;
    return [0, ...this.rowHeights().map(height => (top += height))];
  });

  ngOnChanges() {
    this.onDataLengthChanged();
  }

  attach(viewport: CdkVirtualScrollViewport) {
    this.viewport = viewport;
    this.onDataLengthChanged();
  }

  detach() {
    this.viewport = undefined;
  }

  onDataLengthChanged() {
    this.viewport?.setTotalContentSize(this.tops().at(-1)! + this.extraHeight());
    this.onContentScrolled();
  }

  onContentScrolled() {
    const { viewport } = this;
    if (!viewport) return;
    const tops = this.tops();
    const size = viewport.getViewportSize();
    // A list that has become shorter is still scrolled to where it was.
    const scrolled = Math.min(viewport.measureScrollOffset(), Math.max(0, tops.at(-1)! - size));
    const rowAt = (offset: number) => tops.findLastIndex(top => top <= Math.max(0, offset));
    const start = rowAt(scrolled - buffer);
    viewport.setRenderedRange({ start, end: Math.min(rowAt(scrolled + size + buffer) + 1, tops.length - 1) });
    viewport.setRenderedContentOffset(tops[start]);
  }

  onContentRendered() {}

  onRenderedOffsetChanged() {}

  scrollToIndex(index: number, behavior: ScrollBehavior) {
    this.viewport?.scrollToOffset(this.tops()[index], behavior);
  }
}
