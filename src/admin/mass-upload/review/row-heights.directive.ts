import {
  type CdkVirtualScrollViewport,
  VIRTUAL_SCROLL_STRATEGY,
  type VirtualScrollStrategy,
} from '@angular/cdk/scrolling';
import { Directive, type OnChanges, forwardRef, input } from '@angular/core';
import { NEVER } from 'rxjs';

/** Pixels that are drawn before and after the view. */
const buffer = 420;

/** Tells a virtual list which rows to draw when their heights differ, and are known without measuring. */
@Directive({
  selector: 'cdk-virtual-scroll-viewport[rowHeights]',
  providers: [{ provide: VIRTUAL_SCROLL_STRATEGY, useExisting: forwardRef(() => RowHeightsDirective) }],
})
export class RowHeightsDirective implements VirtualScrollStrategy, OnChanges {
  readonly rowHeights = input.required<number[]>();

  readonly scrolledIndexChange = NEVER;

  private viewport?: CdkVirtualScrollViewport;
  /** Where each row begins, and where the last one ends. */
  private tops = [0];

  ngOnChanges() {
    let top = 0;
    this.tops = [0, ...this.rowHeights().map(height => (top += height))];
    this.render();
  }

  attach(viewport: CdkVirtualScrollViewport) {
    this.viewport = viewport;
    this.render();
  }

  detach() {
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
    this.viewport?.scrollToOffset(this.tops[index], behavior);
  }

  private render() {
    const { viewport, tops } = this;
    if (!viewport) return;
    const total = tops.at(-1)!;
    const size = viewport.getViewportSize();
    // A list that has just become shorter is still scrolled past its end.
    const offset = Math.min(viewport.measureScrollOffset(), total - size);
    const start = Math.max(
      0,
      tops.findLastIndex(top => top <= offset - buffer),
    );
    const end = Math.min(tops.findLastIndex(top => top < offset + size + buffer) + 1, tops.length - 1);
    viewport.setTotalContentSize(total);
    viewport.setRenderedRange({ start, end });
    viewport.setRenderedContentOffset(tops[start]);
  }
}
