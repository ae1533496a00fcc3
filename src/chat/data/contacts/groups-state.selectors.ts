import { createSelector } from '@ngxs/store';

/** No group is held until the chat's slices are there. */
export class GroupsStateSelectors {
  static readonly currentTeamGroupIds = createSelector([], (): number[] => []);
}
