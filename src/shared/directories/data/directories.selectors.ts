import { createSelector } from '@ngxs/store';
import { DirectoriesState } from './directories.state';
import { FeatureFolder } from './feature-folder';
import { NotificationsByFeatureSelectors } from '~/notifications/notifications-by-feature.selectors';

export class DirectoriesSelectors {
  /** The folders of the board. A folder has a badge if it contains an item with an unread notification. */
  static readonly featureFolders = createSelector(
    [DirectoriesState.featureFolders, NotificationsByFeatureSelectors.directoryBadges],
    (folders, badges) =>
      folders.map(folder => new FeatureFolder({ ...folder, showBadge: !!badges?.includes(folder.id) })),
  );

  static readonly allDirectories = createSelector([DirectoriesState.allDirectories], directories => directories);
  static readonly breadcrumbs = createSelector([DirectoriesState.breadcrumbs], breadcrumbs => breadcrumbs);
  static readonly parentDirectoryId = createSelector([DirectoriesState.parentDirectoryId], id => id);
  static readonly currentFeature = createSelector([DirectoriesState.currentFeature], feature => feature);
  static readonly isLoading = createSelector([DirectoriesState.isLoading], isLoading => isLoading);
  static readonly hasFailed = createSelector([DirectoriesState.hasFailed], hasFailed => hasFailed);
}
