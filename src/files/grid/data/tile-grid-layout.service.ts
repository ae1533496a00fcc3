import { BreakpointObserver, Breakpoints } from '@angular/cdk/layout';
import { Injectable, inject } from '@angular/core';
import { TileMargins } from '~/shared/multi-select/tile-margins';
import type { TileSize } from '~/shared/multi-select/tile-size';

export interface ViewPortConfiguration {
  /** What is scrolled above the first row, in pixels. */
  offset: number;
  /** Of a row, with the gap below it. */
  height: number;
  /** Tiles in a row. */
  count: number;
}

/** In less, the footers of six tiles leave no room for their pictures. */
const sixTilesWidth = 960;

@Injectable({ providedIn: 'root' })
export class TileGridLayoutService {
  private readonly screen = inject(BreakpointObserver);

  getItemsCountInRow(detailsOpen?: boolean | null) {
    if (this.screen.isMatched([Breakpoints.XSmall, Breakpoints.Small])) return 2;
    if (this.screen.isMatched(Breakpoints.TabletLandscape)) return detailsOpen ? 2 : 4;
    return this.screen.isMatched(Breakpoints.Medium) ? 4 : 6;
  }

  /** The container holds the files' tiles and has no padding. */
  getViewPortConfiguration(container: HTMLElement, detailsOpen: boolean | null = null): ViewPortConfiguration {
    const usual = this.getItemsCountInRow(detailsOpen);
    const count = detailsOpen && usual === 6 && container.clientWidth < sixTilesWidth ? 4 : usual;
    const height = ((container.clientWidth / count) * 3) / 4 + TileMargins.vertical;
    return { offset: container.offsetTop, height, count };
  }

  /** How many of the smallest of these tiles fill the window, and a little more. */
  getPageSize(tiles: readonly TileSize[], factor = 1.2) {
    const smallest = Math.min(...tiles.map(tile => tile.getSquare()));
    return smallest ? Math.round((factor * innerHeight * innerWidth) / smallest) : 0;
  }
}
