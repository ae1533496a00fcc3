import { FeatureKind } from '~/core/enums/features';

/** Settings of the header's search field for the open feature. */
export interface FeatureSearchData {
  featureLabel: string | null;
  showSearch: boolean;
  searchDebounceTime: number | null;
  showSearchHint: boolean;
}

export const noFeatureSearch: FeatureSearchData = {
  featureLabel: null,
  showSearch: false,
  searchDebounceTime: null,
  showSearchHint: false,
};

export function createSearchFieldSettings(
  feature: FeatureKind,
  featureLabel: string,
  showSearch: boolean,
): FeatureSearchData {
  const isDashboard = feature === FeatureKind.Dashboard;
  return { featureLabel, showSearch, showSearchHint: isDashboard, searchDebounceTime: isDashboard ? 500 : 300 };
}
