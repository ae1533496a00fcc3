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
])('the entries of a board with several columns are ordered row by row (%s)', (_, columns, expected) => {
  expect(DirectoryHelper.interleave<string>(columns)).toEqual(expected);
});

it.each([
  ['folder 7', 7, ['board', '7']],
  ['id 0', 0, ['board']],
  ['top folder', null, ['board']],
])('the route of a folder ends with its id, unless it is the top folder (%s)', (_, id, expected) => {
  expect(DirectoryHelper.getBoardRoute(['board'], id)).toEqual(expected);
});
