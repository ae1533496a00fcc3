import { PositionsBoardPositionsState } from './positions-board-positions.state';

export class PositionsBoardPositionsSelectors {
  static readonly positionsBoardPositions = PositionsBoardPositionsState.positionsBoardPositions;
  static readonly existChanges = PositionsBoardPositionsState.existChanges;
}
