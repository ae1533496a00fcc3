import * as PositionsBoardPositionsActions from './positions-board-positions.actions';
import type { DragAndDropStateModel } from '../positions-board.token';

/** Index of the list with all team members. The indexes of the positions on the board start at 0. */
const teamListIndex = -1;

/** Returns the action that applies a finished drag, or null if the person was dropped at the original place. */
export function createActionForDrop(drag: DragAndDropStateModel) {
  const { previousContainerIndex: from, targetContainerIndex: to, itemId, previousIndex, currentIndex } = drag;
  if (from === to) {
    const isSamePlace = to === teamListIndex || previousIndex === currentIndex;
    return isSamePlace
      ? null
      : new PositionsBoardPositionsActions.ReorderItemsInContainer(to, previousIndex, currentIndex);
  }
  if (from === teamListIndex) return new PositionsBoardPositionsActions.AddItemToContainer(to, itemId, currentIndex);
  if (to === teamListIndex) return new PositionsBoardPositionsActions.RemoveItemFromCard(from, previousIndex);
  return new PositionsBoardPositionsActions.TransferItemsBetweenPositionCard(
    from,
    to,
    itemId,
    previousIndex,
    currentIndex,
  );
}
