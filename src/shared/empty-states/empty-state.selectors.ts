import { type TypedSelector, createSelector } from '@ngxs/store';

export class EmptyStateSelectors {
  /** Selects `editorValue` for users who have the given right, and `viewerValue` for all others. */
  static emptyStateValue<T>(editorValue: T, viewerValue: T, right: TypedSelector<unknown>) {
    return createSelector([right], isEditor => (isEditor ? editorValue : viewerValue));
  }
}
