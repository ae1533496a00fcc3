import { createSelector } from '@ngxs/store';
import type { DashboardPost } from '~/core/models/dashboard-post';

/** No post is held until the wall's slice is there. */
export class DashboardSelectors {
  static readonly posts = createSelector([], (): DashboardPost[] => []);
}
