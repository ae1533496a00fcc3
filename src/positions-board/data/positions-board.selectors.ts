import { createSelector } from '@ngxs/store';
import { PositionsBoardPositionsState } from './positions-board-positions.state';
import { PositionsBoardState } from './positions-board.state';
import { CurrentTeamSelectors } from '~/core/session/current-team.selectors';
import { AssignPopupHelper } from '~/shared/assign/assign-popup.helper';

/** What the pages of one board show. */
export class PositionsBoardSelectors {
  static readonly positions = PositionsBoardState.positionsBoard;
  static readonly isSaving = PositionsBoardState.isSaving;
  static readonly assign = PositionsBoardState.assign;

  static readonly groups = createSelector(
    [CurrentTeamSelectors.groups, PositionsBoardState.assign],
    (groups, assign) => AssignPopupHelper.getProcessedGroups(groups, assign) ?? [],
  );
  static readonly members = createSelector(
    [CurrentTeamSelectors.members, PositionsBoardState.assign, CurrentTeamSelectors.groups],
    (members, assign, groups) => AssignPopupHelper.getProcessedMembers(members, assign, groups) ?? [],
  );
  /** Nobody counts twice. */
  static readonly assignedUsersCount = createSelector(
    [PositionsBoardSelectors.groups, PositionsBoardSelectors.members],
    (groups, members) => AssignPopupHelper.getAssignedUsersCount(groups, members),
  );

  static readonly isFormDirty = createSelector(
    [PositionsBoardState.isFormDirty, PositionsBoardPositionsState.existChanges],
    (isTitleChanged, arePositionsChanged) => isTitleChanged || arePositionsChanged,
  );
}
