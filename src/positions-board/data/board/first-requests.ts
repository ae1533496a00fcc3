import { PositionsBoardRoute } from '../positions-board.enums';
import { FeatureKind } from '~/core/enums/features';
import { getAccessCheckPath } from '~/core/session/first-requests';

export function getBoardRequestPath(id: number) {
  return `PositionsBoard/${id}`;
}

export function getBoardPositionsRequestPath(boardId: number) {
  return `PositionsBoardPositionList/${boardId}`;
}

export function getBoardAssignmentRequestPath(boardId: number) {
  return `PositionsBoardAssign/${boardId}`;
}

const sectionsWithBoard: string[] = [PositionsBoardRoute.Edit, PositionsBoardRoute.View];

/** Returns the API paths that a page of the positions boards requests first. `section` and `id` are from its URL. */
export function getBoardPreloadPaths(section = '', id = '') {
  const boardId = sectionsWithBoard.includes(section) ? Number(id) : 0;
  const boardPaths = boardId
    ? [getBoardRequestPath(boardId), getBoardPositionsRequestPath(boardId), getBoardAssignmentRequestPath(boardId)]
    : [];
  return [getAccessCheckPath(FeatureKind.PositionsBoard), ...boardPaths];
}
