import { inject } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { Actions, ofActionDispatched } from '@ngxs/store';
import { map, merge } from 'rxjs';
import { SearchingInFeatureSearch } from '~/frame/data/feature-search.actions';
import { searchEndings } from '~/frame/data/search-endings';

/** The text in the page header's search field. */
export function headerSearch() {
  const searches = inject(Actions).pipe(
    ofActionDispatched(SearchingInFeatureSearch),
    map(({ search }) => search),
  );
  return toSignal(merge(searches, searchEndings().pipe(map(() => ''))), { initialValue: '' });
}
