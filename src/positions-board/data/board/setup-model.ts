import { PositionsBoard } from './positions-board';
import type { CardName } from './positions-board.actions';
import { PositionCard } from '../positions/position-card';
import { PositionPlayer } from '../positions/position-player';

/** Returns the board to save, with the names that the user has entered for the board and its positions. */
export function setupModel(
  board: PositionsBoard | null,
  name: string | undefined,
  cards: readonly PositionCard[],
  names: readonly CardName[],
) {
  const positionsBoardPositions = cards.map(
    ({ id, positionsBoardId, people }, index) =>
      new PositionCard({
        name: names[index].cardName,
        id,
        positionsBoardId,
        people: people.map(player => new PositionPlayer(player)),
      }),
  );
  return new PositionsBoard({ ...board, name, positionsBoardPositions });
}
