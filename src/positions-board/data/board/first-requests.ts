import { PositionsBoardRoute } from '../positions-board.enums';
import { FeatureKind } from '~/core/enums/features';
import { featureAccess } from '~/core/session/first-requests';

export function boardPath(id: number) {
  return `PositionsBoard/${id}`;
}

export function positionsPath(boardId: number) {
  return `PositionsBoardPositionList/${boardId}`;
}

export function assignPath(boardId: number) {
  return `PositionsBoardAssign/${boardId}`;
}

const pagesOfBoard: string[] = [PositionsBoardRoute.Edit, PositionsBoardRoute.View];

/** What the page at an address below the boards' own asks for first. */
export function boardRequests(section = '', id = '') {
  const board = pagesOfBoard.includes(section) && Number(id);
  const ofBoard = board ? [boardPath(board), positionsPath(board), assignPath(board)] : [];
  return [featureAccess(FeatureKind.PositionsBoard), ...ofBoard];
}
