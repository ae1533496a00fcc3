import type { CdkVirtualScrollViewport, VirtualScrollStrategy } from '@angular/cdk/scrolling';
import { Subject, distinctUntilChanged } from 'rxjs';
import {
  type GridGeometry,
  contentSize,
  isWorthRendering,
  nextStep,
  visibleRows,
  wantedRange,
} from './data/rendered-range';

/** Tells a virtual scroll viewport which rows of a grid to render. */
export class GridVirtualScrollStrategy implements VirtualScrollStrategy {
  private readonly index = new Subject<number>();
  readonly scrolledIndexChange = this.index.pipe(distinctUntilChanged());

  private viewport?: CdkVirtualScrollViewport;
  /** While rows are missing, each step that is drawn asks for the next: one to a frame, however fast the scrolling. */
  private isGrowing = false;
  private nextFrame = 0;

  constructor(private geometry: GridGeometry) {}

  updateItemAndBufferSize(geometry: GridGeometry) {
    if (geometry.maxBufferPx < geometry.minBufferPx) {
      throw new Error('Grid virtual scroll: maxBufferPx must be greater than or equal to minBufferPx');
    }
    this.geometry = geometry;
    this.onDataLengthChanged();
  }

  attach(viewport: CdkVirtualScrollViewport) {
    this.viewport = viewport;
    this.onDataLengthChanged();
  }

  detach() {
    cancelAnimationFrame(this.nextFrame);
    this.index.complete();
    this.viewport = undefined;
  }

  onDataLengthChanged() {
    this.viewport?.setTotalContentSize(contentSize(this.viewport.getDataLength(), this.geometry));
    this.render({ always: true });
  }

  onContentScrolled() {
    if (!this.isGrowing) this.render({ always: false });
  }

  onContentRendered() {
    if (!this.viewport) return;
    this.index.next(this.viewport.getRenderedRange().start * this.geometry.count);
    cancelAnimationFrame(this.nextFrame);
    if (this.isGrowing) this.nextFrame = requestAnimationFrame(() => this.render({ always: true }));
  }

  onRenderedOffsetChanged() {}

  scrollToIndex(row: number, behavior: ScrollBehavior) {
    this.viewport?.scrollToOffset(row * this.geometry.itemSize + this.geometry.offset, behavior);
  }

  private render({ always }: { always: boolean }) {
    const { viewport, geometry } = this;
    if (!viewport) return;
    const place = {
      scrollOffset: viewport.measureScrollOffset(),
      viewportSize: viewport.getViewportSize(),
      dataLength: viewport.getDataLength(),
    };
    const rendered = viewport.getRenderedRange();
    const wanted = wantedRange(rendered, place, geometry);
    if (!always && !isWorthRendering(wanted, rendered, place.dataLength, geometry.count)) return;
    const range = geometry.count > 1 ? nextStep(wanted, rendered, place, geometry) : wanted;
    cancelAnimationFrame(this.nextFrame);
    this.isGrowing = range.start !== wanted.start || range.end !== wanted.end;
    // What stands above the first row is part of the rendered block, and moves with it out of sight.
    viewport.setRenderedContentOffset((geometry.itemSize * range.start) / geometry.count);
    this.index.next(visibleRows(place, geometry).firstVisibleIndex);
    viewport.setRenderedRange(range);
  }
}
