import { createSelector } from '@ngxs/store';
import { DashboardPermissionSelectors } from './dashboard-permission.selectors';
import { DASHBOARD_LAYOUT_STATE, DASHBOARD_STATE, type DashboardStateModel } from './dashboard.token';
import { PlatformSelectors } from '~/core/layout/platform.selectors';
import { CurrentUserState } from '~/core/session/current-user.state';
import { isWallSearched } from '~/frame/data/wall-search';

/** What the wall's slice holds, or a substitute until the slice is there. */
function read<Value>(field: (wall: DashboardStateModel) => Value, otherwise: Value) {
  return createSelector([DASHBOARD_STATE], wall => (wall ? field(wall) : otherwise));
}

/** What is being written in a post that has yet to be loaded, or is gone, doesn't count. */
const isEditing = read(
  ({ editedPostIds, posts }) => editedPostIds.some(id => !id || posts.some(post => post.id === id)),
  false,
);

export class DashboardSelectors {
  static readonly posts = read(wall => wall.posts, []);
  static readonly selectedPost = read(wall => wall.selectedPost, null);

  static readonly isTeamWithComments = isWallSearched;

  /** What has been written in the open team and isn't saved. */
  static readonly unsavedPosts = createSelector(
    [DASHBOARD_STATE, CurrentUserState.currentTeamId],
    (wall, teamId) => wall?.unsavedPosts.filter(post => post.teamId === teamId) ?? [],
  );

  /** Leaving would lose it; what is on its way arrives all the same. */
  static readonly hasUnsavedPosts = createSelector([DashboardSelectors.unsavedPosts], posts =>
    posts.some(({ isOnItsWay }) => !isOnItsWay),
  );

  /** Its post is gone, and so would be the words. */
  static readonly hasUnsentComment = read(
    ({ posts, singlePost }) => [singlePost, ...posts].some(post => post?.unsentComment),
    false,
  );

  static readonly mayLoadMore = read(
    ({ status, nextPage, loadedFrom }) => status === 'loaded' && nextPage === 'loaded' && loadedFrom > 0,
    false,
  );

  static readonly showNewPostButton = createSelector(
    [
      isEditing,
      DashboardPermissionSelectors.canCreateEdit,
      DashboardSelectors.selectedPost,
      PlatformSelectors.isMobile,
      DASHBOARD_LAYOUT_STATE,
    ],
    (isEditing, canCreateEdit, selectedPost, isMobile, layout) =>
      canCreateEdit && !isEditing && !(isMobile && (selectedPost || layout?.dashboardEditorToolbarVisible)),
  );

  static readonly showEmptyState = read(
    ({ status, currentSearch, editedPostIds, posts }) =>
      status === 'loaded' && !currentSearch && !editedPostIds.includes(0) && !posts.length,
    false,
  );

  /** Whoever may no longer write posts still has the words. */
  static readonly showNewPost = read(({ editedPostIds }) => editedPostIds.includes(0), false);
}
