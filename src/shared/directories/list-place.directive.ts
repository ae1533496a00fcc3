import { DestroyRef, Directive, ElementRef, Injectable, afterRenderEffect, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { select } from '@ngxs/store';
import { fromEvent } from 'rxjs';
import { FolderBoardComponent } from './folder-board.component';
import { CurrentUserState } from '~/core/session/current-user.state';

/** The list that showed last, and how far it was scrolled. */
@Injectable({ providedIn: 'root' })
class LastList {
  name = '';
  top = 0;
}

/**
 * For what scrolls in a folder board: whoever comes back from an entry finds the list as they left it. Any other list,
 * such as what a search has found, begins at its top.
 */
@Directive({ selector: '[zelListPlace]' })
export class ListPlaceDirective {
  constructor() {
    const element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
    const board = inject(FolderBoardComponent);
    const teamId = select(CurrentUserState.currentTeamId);
    const last = inject(LastList);
    const goThere = () => element.scrollTo({ top: last.top });
    // A table that draws only the rows in view gets its height later.
    const growth = new ResizeObserver(goThere);
    inject(DestroyRef).onDestroy(() => growth.disconnect());

    afterRenderEffect(() => {
      if (!board.listed()) return;
      const name = [teamId(), board.mode(), board.listed()].join();
      if (name !== last.name) Object.assign(last, { name, top: 0 });
      goThere();
      for (const part of element.children) growth.observe(part);
    });
    fromEvent(element, 'scroll', { passive: true })
      .pipe(takeUntilDestroyed())
      .subscribe(() => {
        growth.disconnect();
        // A phone's menu goes before the page that is being left, which grows and moves.
        if (!element.closest('[inert]')) last.top = element.scrollTop;
      });
  }
}
