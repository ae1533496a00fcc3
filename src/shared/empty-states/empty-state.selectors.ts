import { type TypedSelector, createSelector } from '@ngxs/store';

export class EmptyStateSelectors {
  /** The editor's text for whoever has the right, the viewer's for everybody else. */
  static emptyStateValue<T>(editorValue: T, viewerValue: T, right: TypedSelector<unknown>) {
    return createSelector([right], isEditor => (isEditor ? editorValue : viewerValue));
  }
}
