import type { PositionsBoard } from '../board/positions-board';

export interface BoardMenuContext {
  /** Else in a row of the list. */
  isOnTile: boolean;
  canCreate: boolean;
  canDelete: boolean;
  canChat: boolean;
  canDoVideoCalls: boolean;
  userId: number | null;
  /** The board in whose call the person is; 0 for none. */
  joinedId: number;
}

const menu = [
  { operation: 'changeThumbnail', name: 'change-thumbnail', icon: 'image', label: 'MENU.CHANGE_THUMBINAIL' },
  { operation: 'removeThumbnail', name: 'remove-thumbnail', icon: 'remove_circle', label: 'MENU.REMOVE_THUMBNAIL' },
  { operation: 'move', name: 'move', icon: 'forward', label: 'FM.BUTTONS.MOVE_TO' },
  { operation: 'duplicate', name: 'duplicate', icon: 'content_copy', label: 'MENU.DUPLICATE' },
  { operation: 'chat', name: 'chat', icon: 'chat', label: 'CHAT.CHATS.CHAT_WITH_PARTICIPANTS' },
  { operation: 'call', name: 'video-call', icon: 'videocam', label: 'CHAT.CHATS.START_VIDEO_CALL' },
  { operation: 'delete', name: 'delete', icon: 'delete', label: 'MENU.DELETE' },
] as const;

export type BoardOperation = (typeof menu)[number]['operation'];

/** What can be done with a board. */
export function boardMenu({ id, thumbnail, personIds }: PositionsBoard, context: BoardMenuContext) {
  const { isOnTile, canCreate, canDelete, canChat, canDoVideoCalls, userId, joinedId } = context;
  const isOffered: Record<BoardOperation, boolean> = {
    changeThumbnail: isOnTile && canCreate,
    removeThumbnail: isOnTile && canCreate && !!thumbnail,
    move: isOnTile,
    duplicate: canCreate,
    chat: canChat,
    call: canDoVideoCalls,
    delete: canDelete,
  };
  // A tile also looks whether there is anybody else.
  const hasPeople = !!personIds?.some(personId => !isOnTile || personId !== userId);
  const isDisabled = (operation: BoardOperation) =>
    (operation === 'chat' && !hasPeople) || (operation === 'call' && (!hasPeople || joinedId === id));
  return menu
    .filter(({ operation }) => isOffered[operation])
    .map(entry => ({ ...entry, isDisabled: isDisabled(entry.operation) }));
}
