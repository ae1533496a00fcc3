import { createSelector } from '@ngxs/store';
import { PositionsBoardState } from './positions-board.state';
import { PositionsBoardPositionsState } from '../positions/positions-board-positions.state';
import { assignmentSelectors } from '~/shared/assign/assignment-selectors';

const { groups, members, assignedUsersCount, tiles } = assignmentSelectors(PositionsBoardState.assign);

/** What the pages of one board show. */
export class PositionsBoardSelectors {
  static readonly positions = PositionsBoardState.positionsBoard;
  static readonly isSaving = PositionsBoardState.isSaving;
  static readonly assign = PositionsBoardState.assign;

  static readonly groups = groups;
  static readonly members = members;
  static readonly tiles = tiles;
  /** Nobody counts twice. */
  static readonly assignedUsersCount = assignedUsersCount;

  static readonly isFormDirty = createSelector(
    [PositionsBoardState.isFormDirty, PositionsBoardPositionsState.existChanges],
    (isTitleChanged, arePositionsChanged) => isTitleChanged || arePositionsChanged,
  );
}
