import type { FeatureSearchData } from './feature-search-data';

export class SetFeatureSearchData {
  static readonly type = '[Feature Search] Set feature search data';
  constructor(readonly data: FeatureSearchData) {}
}

/** The pages that search answer it themselves. */
export class SearchingInFeatureSearch {
  static readonly type = '[Feature Search] Searching in feature search';
  constructor(readonly search: string) {}
}

/** A page has searched by its own field. The header's takes its place when the screen becomes narrow. */
export class SearchingInToolbar {
  static readonly type = '[Feature Search] Searching in toolbar';
  constructor(readonly search: string) {}
}

/** What a feature's search offers has changed: the shell sets the data anew. */
export class RecalculateFeatureSearchData {
  static readonly type = '[Feature Search] Recalculate feature search data';
}
