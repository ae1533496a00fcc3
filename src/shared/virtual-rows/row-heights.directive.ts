import {
  type CdkVirtualScrollViewport,
  VIRTUAL_SCROLL_STRATEGY,
  type VirtualScrollStrategy,
} from '@angular/cdk/scrolling';
import { Directive, type OnChanges, computed, forwardRef, input } from '@angular/core';
import { NEVER } from 'rxjs';

/** Pixels that are drawn before and after the view. */
const buffer = 420;
/** Milliseconds after the first drawing or a leap, as with a dragged scroll bar, before more than the view is drawn. */
const restAfterLeap = 100;

/** Tells a virtual list which rows to draw when their heights differ, and are known without measuring. */
@Directive({
  selector: 'cdk-virtual-scroll-viewport[rowHeights]',
  providers: [{ provide: VIRTUAL_SCROLL_STRATEGY, useExisting: forwardRef(() => RowHeightsDirective) }],
})
export class RowHeightsDirective implements VirtualScrollStrategy, OnChanges {
  readonly rowHeights = input.required<readonly number[]>();
  /** The height of what scrolls with the rows, before and after them. */
  readonly extraHeight = input(0);

  readonly scrolledIndexChange = NEVER;

  private viewport?: CdkVirtualScrollViewport;
  /** Where each row begins, and where the last one ends. */
  private readonly tops = computed(() => {
    let top = 0;
    return [0, ...this.rowHeights().map(height => (top += height))];
  });
  private timer?: ReturnType<typeof setTimeout>;

  ngOnChanges() {
    this.render();
  }

  attach(viewport: CdkVirtualScrollViewport) {
    this.viewport = viewport;
    this.render();
  }

  detach() {
    clearTimeout(this.timer);
    this.viewport = undefined;
  }

  onContentScrolled() {
    this.render();
  }

  onDataLengthChanged() {
    this.render();
  }

  onContentRendered() {}

  onRenderedOffsetChanged() {}

  scrollToIndex(index: number, behavior: ScrollBehavior) {
    this.viewport?.scrollToOffset(this.tops()[index], behavior);
  }

  private render() {
    const { viewport } = this;
    if (!viewport) return;
    const tops = this.tops();
    const total = tops.at(-1)! + this.extraHeight();
    const size = viewport.getViewportSize();
    // A list that has just become shorter is still scrolled past its end.
    const top = Math.min(viewport.measureScrollOffset(), total - size);
    const inView = this.rowsBetween(top - this.extraHeight(), top + size);
    const drawn = viewport.getRenderedRange();
    const isFirst = drawn.end === 0 && inView.end > 0;
    const isLeap = isFirst || inView.start > drawn.end || inView.end < drawn.start;
    const range = isLeap ? inView : this.rowsBetween(top - buffer, top + size + buffer);
    viewport.setTotalContentSize(total);
    viewport.setRenderedRange(range);
    viewport.setRenderedContentOffset(tops[range.start]);
    clearTimeout(this.timer);
    if (isLeap) this.timer = setTimeout(() => this.render(), restAfterLeap);
  }

  private rowsBetween(from: number, to: number) {
    const tops = this.tops();
    const first = tops.findLastIndex(top => top <= from);
    const last = tops.findLastIndex(top => top < to);
    return { start: Math.max(0, first), end: Math.min(last + 1, tops.length - 1) };
  }
}
