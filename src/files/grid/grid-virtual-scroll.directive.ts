import { VIRTUAL_SCROLL_STRATEGY } from '@angular/cdk/scrolling';
import { Directive, ElementRef, computed, effect, forwardRef, inject, input, untracked } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { fromEvent, map } from 'rxjs';
import type { GridGeometry } from './data/rendered-range';
import { rushing } from './data/rushing';
import { GridVirtualScrollStrategy } from './grid-virtual-scroll.strategy';
import { TileMargins } from '~/shared/multi-select/tile-margins';
import { lastNumber } from '~/shared/virtual-rows/last-number';

/** For a virtual scroll viewport with rows of tiles, which take their size from it. Sizes are in pixels. */
@Directive({
  selector: 'cdk-virtual-scroll-viewport[height]',
  providers: [
    {
      provide: VIRTUAL_SCROLL_STRATEGY,
      useFactory: ({ strategy }: GridVirtualScrollDirective) => strategy,
      deps: [forwardRef(() => GridVirtualScrollDirective)],
    },
  ],
  host: { '[style.--tiles-in-row]': 'geometry().count', '[style.--tile-height]': 'tileHeight()' },
})
export class GridVirtualScrollDirective {
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  /** Of a row. */
  readonly height = input<number | null>();
  /** What stands above the first row. */
  readonly offset = input<number | null>();
  /** Tiles in a row. */
  readonly count = input<number | null>();
  /** What is rendered beyond the visible part: two rows, unless something else is given. */
  readonly minBufferPx = input<number | null>();
  readonly maxBufferPx = input<number | null>();

  private readonly last = {
    height: lastNumber<number>(this.height, 0),
    offset: lastNumber<number>(this.offset, 0),
    count: lastNumber<number>(this.count, 1),
    minBufferPx: lastNumber(this.minBufferPx, undefined),
    maxBufferPx: lastNumber(this.maxBufferPx, undefined),
  };
  protected readonly geometry = computed<GridGeometry>(() => {
    const { height, offset, count, minBufferPx, maxBufferPx } = this.last;
    return {
      itemSize: height(),
      offset: offset(),
      count: Math.max(1, Math.floor(count())),
      minBufferPx: minBufferPx() ?? (height() * 2 || 100),
      maxBufferPx: maxBufferPx() ?? (height() * 2 || 200),
    };
  });
  protected readonly tileHeight = computed(() => `${Math.max(0, this.geometry().itemSize - TileMargins.vertical)}px`);

  readonly strategy = new GridVirtualScrollStrategy(this.geometry());
  readonly isRushing = toSignal(rushing(fromEvent(this.host, 'scroll').pipe(map(() => this.host.scrollTop))));

  constructor() {
    effect(() => {
      const geometry = this.geometry();
      untracked(() => this.strategy.updateItemAndBufferSize(geometry));
    });
  }
}
