import { createSelector } from '@ngxs/store';
import { POSITIONS_BOARDS_STATE } from '~/positions-board/data/positions-board.token';
import { DIRECTORIES_STATE } from '~/shared/directories/data/directories.token';

/** Boards are searched where there are some, or folders, or where something may hide them. */
export const areBoardsSearched = createSelector([POSITIONS_BOARDS_STATE, DIRECTORIES_STATE], (boards, folders) => {
  // The slices come with the feature's pages.
  if (!boards || !folders) return false;
  const { positionsBoards, filter, isLoading } = boards;
  const hasEntries = positionsBoards.length > 0 || folders.featureFolders.length > 0;
  return hasEntries || isLoading || folders.isLoading || !!filter.query || filter.items.length > 0;
});
