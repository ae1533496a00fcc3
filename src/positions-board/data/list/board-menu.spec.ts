import { type BoardMenuContext, boardMenu } from './board-menu';
import { PositionsBoard } from '../board/positions-board';

const me = 1;
const everything = { canCreate: true, canDelete: true, canChat: true, canDoVideoCalls: true };
const nothing = { canCreate: false, canDelete: false, canChat: false, canDoVideoCalls: false };

/** Entries that can't be pressed stand in brackets. */
function menu(board: Partial<PositionsBoard>, context: Partial<BoardMenuContext>) {
  const record = new PositionsBoard({ id: 7, thumbnail: null, personIds: [me, 2], ...board });
  const entries = boardMenu(record, { isOnTile: true, ...everything, userId: me, joinedId: 0, ...context });
  return entries.map(({ operation, isDisabled }) => (isDisabled ? `(${operation})` : operation)).join(' ');
}

it.each([
  ['a tile', { isOnTile: true }, 'changeThumbnail removeThumbnail move duplicate chat call delete'],
  ['a tile, without rights', { isOnTile: true, ...nothing }, 'move'],
  ['a row', { isOnTile: false }, 'duplicate chat call delete'],
  ['a row, without rights', { isOnTile: false, ...nothing }, ''],
])('offers on %s what can be done there', (_, context, expected) => {
  expect(menu({ thumbnail: 'File/Preview/1' }, context)).toBe(expected);
});

it.each([
  ['nobody', { personIds: [] }, {}, '(chat) (call)', '(chat) (call)'],
  ['the person alone', { personIds: [me] }, {}, '(chat) (call)', 'chat call'],
  ['people in whose call the person is', {}, { joinedId: 7 }, 'chat (call)', 'chat (call)'],
  ['people while the person is in another call', {}, { joinedId: 8 }, 'chat call', 'chat call'],
])('leads to the people of a board: %s', (_, board, context, onTile, inRow) => {
  const rights = { ...nothing, canChat: true, canDoVideoCalls: true, ...context };
  expect(menu(board, { ...rights, isOnTile: true })).toBe(`move ${onTile}`);
  expect(menu(board, { ...rights, isOnTile: false })).toBe(inRow);
});
