import { createSelector } from '@ngxs/store';
import { LocationAutocompleteState } from './location-autocomplete.state';

export class LocationAutocompleteSelectors {
  static readonly autocompleteTerm = LocationAutocompleteState.term;
  static readonly autocompleteOptions = createSelector(
    [LocationAutocompleteState.addresses, LocationAutocompleteState.term],
    (addresses, term) => (term ? addresses : []),
  );
}
