import { BreakpointObserver, Breakpoints } from '@angular/cdk/layout';
import { Injectable, inject } from '@angular/core';
import { distinctUntilChanged, map } from 'rxjs';

const { XSmall, Small, Medium } = Breakpoints;

/** Provides the number of tiles in a row on the page "Key events", which depends on the width of the screen. */
@Injectable({ providedIn: 'root' })
export class KeyEventsSizeDetector {
  private readonly screen = inject(BreakpointObserver);

  readonly itemsCountInRow = this.screen.observe([XSmall, Small, Medium]).pipe(
    map(() => this.getItemsCountInRow()),
    distinctUntilChanged(),
  );

  private getItemsCountInRow() {
    if (this.screen.isMatched([XSmall, Small])) return 1;
    return this.screen.isMatched(Medium) ? 2 : 4;
  }
}
