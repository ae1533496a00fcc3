import { type BoardMenuConditions, getBoardMenuItems } from './board-menu';
import { PositionsBoard } from '../board/positions-board';

const userId = 1;
const allRights = { canCreate: true, canDelete: true, canChat: true, canDoVideoCalls: true };
const noRights = { canCreate: false, canDelete: false, canChat: false, canDoVideoCalls: false };

/** Returns the operations in the menu of a board, with the disabled ones in brackets. */
function getOperations(board: Partial<PositionsBoard>, conditions: Partial<BoardMenuConditions>) {
  const record = new PositionsBoard({ id: 7, thumbnail: null, personIds: [userId, 2], ...board });
  const entries = getBoardMenuItems(record, {
    isOnTile: true,
    ...allRights,
    userId,
    joinedBoardId: 0,
    ...conditions,
  });
  return entries.map(({ operation, isDisabled }) => (isDisabled ? `(${operation})` : operation)).join(' ');
}

it.each([
  ['tile', { isOnTile: true }, 'changeThumbnail removeThumbnail move duplicate chat call delete'],
  ['tile, no rights', { isOnTile: true, ...noRights }, 'move'],
  ['table row', { isOnTile: false }, 'duplicate chat call delete'],
  ['table row, no rights', { isOnTile: false, ...noRights }, ''],
])('the menu of a board offers only operations that the user may perform (%s)', (_, context, expected) => {
  expect(getOperations({ thumbnail: 'File/Preview/1' }, context)).toBe(expected);
});

it.each([
  ['nobody on the board', { personIds: [] }, {}, '(chat) (call)', '(chat) (call)'],
  ['only the user on the board', { personIds: [userId] }, {}, '(chat) (call)', 'chat call'],
  ['user already in the call of the board', {}, { joinedBoardId: 7 }, 'chat (call)', 'chat (call)'],
  ['user in another call', {}, { joinedBoardId: 8 }, 'chat call', 'chat call'],
])(
  'the menu of a board disables chat and calls while they aren’t possible (%s)',
  (_, board, context, onTile, inRow) => {
    const rights = { ...noRights, canChat: true, canDoVideoCalls: true, ...context };
    expect(getOperations(board, { ...rights, isOnTile: true })).toBe(`move ${onTile}`);
    expect(getOperations(board, { ...rights, isOnTile: false })).toBe(inRow);
  },
);
