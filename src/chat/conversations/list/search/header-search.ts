import { inject } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { NavigationStart, Router } from '@angular/router';
import { Actions, ofActionDispatched } from '@ngxs/store';
import { filter, map, merge } from 'rxjs';
import { SetCurrentTeamForUser } from '~/core/session/current-user.actions';
import { SearchingInFeatureSearch } from '~/frame/data/feature-search.actions';

/** The text in the page header's search field, which empties itself without a word on every way to elsewhere. */
export function headerSearch() {
  const actions$ = inject(Actions);
  const emptyings = merge(
    inject(Router).events.pipe(filter(event => event instanceof NavigationStart)),
    actions$.pipe(ofActionDispatched(SetCurrentTeamForUser)),
  );
  return toSignal(
    merge(
      actions$.pipe(
        ofActionDispatched(SearchingInFeatureSearch),
        map(({ search }) => search),
      ),
      emptyings.pipe(map(() => '')),
    ),
    { initialValue: '' },
  );
}
