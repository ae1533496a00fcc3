import { createSelector } from '@ngxs/store';
import { DashboardPermissionSelectors } from './dashboard-permission.selectors';
import { DASHBOARD_LAYOUT_STATE, DASHBOARD_STATE, type DashboardStateModel } from './dashboard.token';
import { PlatformSelectors } from '~/core/layout/platform.selectors';

/** What the wall's slice holds, or a substitute until the slice is there. */
function read<Value>(field: (wall: DashboardStateModel) => Value, otherwise: Value) {
  return createSelector([DASHBOARD_STATE], wall => (wall ? field(wall) : otherwise));
}

const editedPostIds = read(wall => wall.editedPostIds, []);

export class DashboardSelectors {
  static readonly posts = read(wall => wall.posts, []);
  static readonly selectedPost = read(wall => wall.selectedPost, null);

  /** The team has posts, whatever a search finds. */
  static readonly isTeamWithComments = read(wall => wall.isLoadedTeamWithComments || wall.posts.length > 0, false);

  static readonly showNewPostButton = createSelector(
    [
      editedPostIds,
      DashboardPermissionSelectors.canCreateEdit,
      DashboardSelectors.selectedPost,
      PlatformSelectors.isMobile,
      DASHBOARD_LAYOUT_STATE,
    ],
    (editedIds, canCreateEdit, selectedPost, isMobile, layout) =>
      canCreateEdit && !editedIds.length && !selectedPost && !(isMobile && layout?.dashboardEditorToolbarVisible),
  );

  static readonly showEmptyState = read(
    ({ status, currentSearch, editedPostIds, posts }) =>
      status === 'loaded' && !currentSearch && !editedPostIds.length && !posts.length,
    false,
  );

  static readonly showNewPost = createSelector(
    [editedPostIds, DashboardPermissionSelectors.canCreateEdit],
    (editedIds, canCreateEdit) => canCreateEdit && editedIds.includes(0),
  );
}
