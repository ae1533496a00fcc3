import { PositionsBoard } from './positions-board';
import type { CardName } from './positions-board.actions';
import { PositionCard } from '../positions/position-card';
import { PositionPlayer } from '../positions/position-player';

/** The board as the server takes it. Its name and those of the positions are the editor's. */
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
