import type { FeatureSearchData } from './search-field-settings';

export class SetFeatureSearchData {
  static readonly type = '[Feature Search] Set feature search data';
  constructor(readonly data: FeatureSearchData) {}
}

/** Dispatched when the user searches with the header's search field. Handled by the open page. */
export class SearchingInFeatureSearch {
  static readonly type = '[Feature Search] Searching in feature search';
  constructor(readonly search: string) {}
}

/**
 * Dispatched when the user has searched with a page's own search field, so that the header's search field gets the same
 * text.
 */
export class SearchingInToolbar {
  static readonly type = '[Feature Search] Searching in toolbar';
  constructor(readonly search: string) {}
}

/**
 * Dispatched when the availability or the label of a feature's search may have changed, so that the header updates its
 * search field.
 */
export class RecalculateFeatureSearchData {
  static readonly type = '[Feature Search] Recalculate feature search data';
}
