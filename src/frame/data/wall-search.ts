import { createSelector } from '@ngxs/store';
import { DASHBOARD_STATE } from '~/wall/data/dashboard.token';

/** A wall is searched where the team has posts, or may have some: they are still on their way, or a search hides them. */
export const isWallSearched = createSelector([DASHBOARD_STATE], wall => {
  // The slice comes with the feature's pages.
  if (!wall) return false;
  return wall.isLoadedTeamWithComments || wall.posts.length > 0 || wall.status !== 'loaded';
});
