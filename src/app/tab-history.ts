import { HashLocationStrategy } from '@angular/common';
import { Injectable, inject } from '@angular/core';
import { NavigationService } from '~/core/navigation/navigation.service';

type Entry = { ɵrouterPageId?: number } | null;

/**
 * The router numbers its entries in the tab's history, to lead back after a move that was refused. Two kinds it can't
 * place by itself: those from before a reload, until it has written one again, and addresses typed by hand.
 */
@Injectable()
export class TabHistory extends HashLocationStrategy {
  private readonly navigation = inject(NavigationService);
  private openEntry?: number;

  override pushState(state: Entry, title: string, path: string, query: string) {
    this.hold(state);
    super.pushState(state, title, path, query);
  }

  override replaceState(state: Entry, title: string, path: string, query: string) {
    this.hold(state);
    super.replaceState(state, title, path, query);
  }

  override getState() {
    return super.getState() ?? { ɵrouterPageId: (this.openEntry ?? -1) + 1 };
  }

  /** A step would call off the page load for which a guard has refused the move. */
  override historyGo(steps: number) {
    if (this.openEntry !== undefined && !this.navigation.isLeaving) super.historyGo(steps);
  }

  private hold(entry: Entry) {
    this.openEntry = entry?.ɵrouterPageId;
    this.navigation.isLeaving = false;
  }
}
