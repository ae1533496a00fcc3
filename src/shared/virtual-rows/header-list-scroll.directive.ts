import { VIRTUAL_SCROLL_STRATEGY } from '@angular/cdk/scrolling';
import { Directive, computed, effect, forwardRef, input } from '@angular/core';
import type { HeaderListRow } from './header-list-row';
import { HeaderListScrollStrategy } from './header-list-scroll.strategy';
import { lastNumber } from './last-number';
import type { HeaderListOptions } from './rows-in-view';

/** For a virtual scroll viewport whose items share rows, between headers that take a whole one. Sizes are in pixels. */
@Directive({
  selector: 'cdk-virtual-scroll-viewport[height]',
  providers: [
    {
      provide: VIRTUAL_SCROLL_STRATEGY,
      useFactory: ({ strategy }: HeaderListScrollDirective) => strategy,
      deps: [forwardRef(() => HeaderListScrollDirective)],
    },
  ],
})
export class HeaderListScrollDirective {
  /** Of a row. */
  readonly height = input<number | null>();
  /** What stands above the first row. */
  readonly offset = input<number | null>();
  /** Items on a row. */
  readonly count = input<number | null>();
  readonly headerList = input<readonly HeaderListRow[]>([]);
  /** What is rendered beyond the visible part: two rows, unless something else is given. */
  readonly minBufferPx = input<number | null>();
  readonly maxBufferPx = input<number | null>();

  readonly strategy: HeaderListScrollStrategy;

  constructor() {
    const height = lastNumber<number>(this.height, 0);
    const offset = lastNumber<number>(this.offset, 0);
    const count = lastNumber<number>(this.count, 1);
    const minBufferPx = lastNumber(this.minBufferPx, undefined);
    const maxBufferPx = lastNumber(this.maxBufferPx, undefined);
    const options = computed<HeaderListOptions>(() => ({
      height: height(),
      offset: offset(),
      count: Math.floor(count()),
      headerList: this.headerList(),
      minBufferPx: minBufferPx() ?? (height() * 2 || 100),
      maxBufferPx: maxBufferPx() ?? (height() * 2 || 200),
    }));
    this.strategy = new HeaderListScrollStrategy(options());
    effect(() => this.strategy.update(options()));
  }
}
