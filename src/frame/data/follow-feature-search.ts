import { inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { Actions, Store, type TypedSelector, ofActionDispatched } from '@ngxs/store';
import { RecalculateFeatureSearchData, SearchingInFeatureSearch } from './feature-search.actions';

/** A page searches for what is typed into the header, which offers that as long as `isSearched`. */
export function followFeatureSearch(isSearched: TypedSelector<boolean>, search: (text: string) => void) {
  const store = inject(Store);
  inject(Actions)
    .pipe(ofActionDispatched(SearchingInFeatureSearch), takeUntilDestroyed())
    .subscribe(action => search(action.search));
  store
    .select(isSearched)
    .pipe(takeUntilDestroyed())
    .subscribe(() => store.dispatch(new RecalculateFeatureSearchData()));
}
