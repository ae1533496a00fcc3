import { CdkVirtualScrollViewport } from '@angular/cdk/scrolling';
import { Directive, ElementRef, Injector, afterNextRender, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { nextTile } from '~/shared/directories/data/tile-keys';

/** The keyboard in a virtual list of tiles. */
@Directive({
  selector: 'cdk-virtual-scroll-viewport[zelTileWalk]',
  host: { tabindex: '-1', '(keydown)': 'walk($event)' },
})
export class TileWalkDirective {
  private readonly injector = inject(Injector);
  private readonly list = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  constructor() {
    inject(CdkVirtualScrollViewport, { self: true })
      .scrolledIndexChange.pipe(takeUntilDestroyed())
      .subscribe(() => this.keepFocus());
  }

  /** Arrow keys lead from tile to tile. */
  protected walk(event: KeyboardEvent) {
    if (!event.key.startsWith('Arrow')) return;
    const tiles = [...this.list.querySelectorAll<HTMLElement>('zel-tile-item:not(.disabled) > .tap-area')];
    const from = tiles.indexOf(event.target as HTMLElement);
    if (from < 0) return;
    const places = tiles.map(tile => tile.getBoundingClientRect());
    const next = tiles[nextTile(places, from, event.key)!];
    next.focus({ preventScroll: true });
    next.scrollIntoView({ block: 'nearest' });
    event.preventDefault();
  }

  /** A tile that is scrolled out of sight leaves the focus to the list. */
  private keepFocus() {
    if (!this.list.contains(document.activeElement)) return;
    const take = () => document.activeElement === document.body && this.list.focus({ preventScroll: true });
    afterNextRender(take, { injector: this.injector });
  }
}
