import { DirectoryHelper } from './directory.helper';

it('folders are listed before items, and both are sorted by name', () => {
  const items = [{ id: 1, name: 'Goal kick' }, { id: 2, name: 'back four' }, { id: 3 }];
  const folders = [
    { id: 1, name: 'Training' },
    { id: 2, name: 'cup' },
  ];
  expect(DirectoryHelper.getConcatSelectionModel(items, folders)).toEqual([
    { id: 2, isFolder: true },
    { id: 1, isFolder: true },
    { id: 3, isFolder: false },
    { id: 2, isFolder: false, name: 'back four' },
    { id: 1, isFolder: false, name: 'Goal kick' },
  ]);
});

it.each([
  ['columns of different height', [['a', 'b', 'c'], [], ['d'], null], ['a', 'd', 'b', 'c']],
  ['a gap at the top', [[null, 'b'], ['d']], ['d', 'b']],
  ['no columns', [], []],
])('items in several columns are ordered row by row, not column by column (%s)', (_, columns, expected) => {
  expect(DirectoryHelper.interleave<string>(columns)).toEqual(expected);
});

it.each([
  ['folder 7', 7, ['board', '7']],
  ['id 0', 0, ['board']],
  ['top folder', null, ['board']],
])('the route of a folder ends with the folder’s id, except for the top folder (%s)', (_, id, expected) => {
  expect(DirectoryHelper.getBoardRoute(['board'], id)).toEqual(expected);
});
