import { DestroyRef, Injectable, afterNextRender, afterRenderEffect, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { select } from '@ngxs/store';
import { fromEvent } from 'rxjs';
import { CurrentUserState } from '~/core/session/current-user.state';

/** The list that showed last, and how far it was scrolled. */
@Injectable({ providedIn: 'root' })
class LastList {
  name = '';
  top = 0;
}

/**
 * Whoever comes back to a list finds it as they left it. Any other one, such as what a search has found, begins at its
 * top: `listed` names what it holds, and gives null while that isn't known.
 */
export function keepListPlace(list: () => HTMLElement, listed: () => string | null) {
  const destroyRef = inject(DestroyRef);
  const teamId = select(CurrentUserState.currentTeamId);
  const last = inject(LastList);
  const goThere = () => list().scrollTo({ top: last.top });
  // A table that draws only the rows in view gets its height later.
  const growth = new ResizeObserver(goThere);
  destroyRef.onDestroy(() => growth.disconnect());

  afterRenderEffect(() => {
    if (!listed()) return;
    const name = [teamId(), listed()].join();
    if (name !== last.name) Object.assign(last, { name, top: 0 });
    goThere();
    for (const part of list().children) growth.observe(part);
  });
  afterNextRender(() =>
    fromEvent(list(), 'scroll', { passive: true })
      .pipe(takeUntilDestroyed(destroyRef))
      .subscribe(() => {
        growth.disconnect();
        // A phone's menu goes before the page that is being left, which grows and moves.
        if (!list().closest('[inert]')) last.top = list().scrollTop;
      }),
  );
}
