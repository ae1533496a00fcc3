import { createSelector } from '@ngxs/store';
import { AssignPopupHelper } from './assign-popup.helper';
import type { Assign } from '~/core/models/assign';
import { CurrentTeamSelectors } from '~/core/session/current-team.selectors';

/** The team's groups and people as the assign sheet takes them, those of an assignment chosen. */
export function assignmentSelectors(assign: (state: any) => Partial<Assign> | null) {
  const groups = createSelector(
    [CurrentTeamSelectors.groups, assign],
    (groups, assign) => AssignPopupHelper.getProcessedGroups(groups, assign) ?? [],
  );
  const members = createSelector(
    [CurrentTeamSelectors.members, assign, CurrentTeamSelectors.groups],
    (members, assign, groups) => AssignPopupHelper.getProcessedMembers(members, assign, groups) ?? [],
  );
  const assignedUsersCount = createSelector([groups, members], (groups, members) =>
    AssignPopupHelper.getAssignedUsersCount(groups, members),
  );
  return { groups, members, assignedUsersCount };
}
