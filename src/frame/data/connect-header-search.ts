import { inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { Actions, Store, type TypedSelector, ofActionDispatched } from '@ngxs/store';
import { RecalculateFeatureSearchData, SearchingInFeatureSearch } from './feature-search.actions';

/**
 * Connects the calling page with the header's search field: calls `search` with the entered text, and updates the field
 * when the value of `isSearched` changes.
 */
export function connectHeaderSearch(isSearched: TypedSelector<boolean>, search: (text: string) => void) {
  const store = inject(Store);
  inject(Actions)
    .pipe(ofActionDispatched(SearchingInFeatureSearch), takeUntilDestroyed())
    .subscribe(action => search(action.search));
  store
    .select(isSearched)
    .pipe(takeUntilDestroyed())
    .subscribe(() => store.dispatch(new RecalculateFeatureSearchData()));
}
