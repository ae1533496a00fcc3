import { type Store, type TypedSelector, createSelector } from '@ngxs/store';
import { defer, forkJoin, map } from 'rxjs';
import type { AssignPopupData } from './assign-popup-data';
import { AssignPopupHelper } from './assign-popup.helper';
import type { Assign } from '~/core/models/assign';
import { CurrentTeamSelectors } from '~/core/session/current-team.selectors';
import { loadPeople } from '~/core/session/load-people';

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
  const tiles = createSelector([groups, members, assign], (groups, members, shown) => ({ groups, members, shown }));
  return { groups, members, assignedUsersCount, tiles };
}

/**
 * For a sheet that opens before people and groups are known. Where the assignment is stored, `load` is the action that
 * reads it anew: it may have been changed elsewhere.
 */
export function tilesToCome(store: Store, tiles: TypedSelector<AssignPopupData>, load?: object): AssignPopupData {
  const assignment = defer(() => store.dispatch(load ?? []));
  return {
    title: 'ASSIGN.TITLE',
    hint: load && 'ASSIGN.TOLD_AT_ONCE',
    later: forkJoin([loadPeople(store), assignment]).pipe(map(() => store.selectSnapshot(tiles))),
  };
}
