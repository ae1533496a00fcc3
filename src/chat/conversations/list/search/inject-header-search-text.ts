import { inject } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { Actions, ofActionDispatched } from '@ngxs/store';
import { map, merge } from 'rxjs';
import { SearchingInFeatureSearch } from '~/frame/data/feature-search.actions';
import { observeHeaderSearchResets } from '~/frame/data/observe-header-search-resets';

/** Returns the text of the page header's search field as a signal. */
export function injectHeaderSearchText() {
  const searches = inject(Actions).pipe(
    ofActionDispatched(SearchingInFeatureSearch),
    map(({ search }) => search),
  );
  return toSignal(merge(searches, observeHeaderSearchResets().pipe(map(() => ''))), { initialValue: '' });
}
