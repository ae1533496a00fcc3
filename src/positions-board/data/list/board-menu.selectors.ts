import { type TypedSelector, createSelector } from '@ngxs/store';
import type { BoardMenuConditions } from './board-menu';
import { PositionsBoardsSelectors } from './positions-boards.selectors';
import { PositionsBoardPermissionSelectors } from '../board/positions-board-permission.selectors';
import { PositionsBoardLayoutSelectors } from '../layout/positions-board-layout.selectors';
import { ChatPermissionSelectors } from '~/chat/data/chat-permission.selectors';
import { CurrentUserSelectors } from '~/core/session/current-user.selectors';
import { FeaturePermissionSelectors } from '~/frame/data/feature-permission.selectors';

/** The data from which `getBoardMenuItems` derives the menu of a board. */
export class BoardMenuSelectors {
  static readonly onTile = createMenuConditionsSelector({
    isOnTile: true,
    canCreate: PositionsBoardLayoutSelectors.canEdit,
    canDelete: PositionsBoardLayoutSelectors.canDelete,
  });
  static readonly inRow = createMenuConditionsSelector({
    isOnTile: false,
    canCreate: PositionsBoardPermissionSelectors.canCreate,
    canDelete: PositionsBoardPermissionSelectors.canDelete,
  });
}

function createMenuConditionsSelector(menu: {
  isOnTile: boolean;
  canCreate: TypedSelector<boolean>;
  canDelete: TypedSelector<boolean>;
}) {
  return createSelector(
    [
      menu.canCreate,
      menu.canDelete,
      FeaturePermissionSelectors.canViewChat,
      ChatPermissionSelectors.canDoVideoCalls,
      CurrentUserSelectors.userId,
      PositionsBoardsSelectors.positionsBoardIdWithJoinedVideoCall,
    ],
    (canCreate, canDelete, canChat, canDoVideoCalls, userId, joinedBoardId): BoardMenuConditions => ({
      isOnTile: menu.isOnTile,
      canCreate,
      canDelete,
      canChat,
      canDoVideoCalls,
      userId,
      joinedBoardId,
    }),
  );
}
