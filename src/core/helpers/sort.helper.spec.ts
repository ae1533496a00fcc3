import { SortHelper } from './sort.helper';

it('sorts items by name regardless of case and accents, with unnamed items first', () => {
  const items = [{ name: 'b' }, { name: ' B ' }, { name: 'a' }, {}, { name: 'Ä' }];
  expect([...items].sort(SortHelper.compareByNameFn)).toEqual([
    {},
    { name: 'a' },
    { name: 'Ä' },
    { name: 'b' },
    { name: ' B ' },
  ]);
});

it('moves the selected items to the front of a list without changing their order', () => {
  const items = [1, 2, 3, 4].map(id => ({ id }));
  expect(SortHelper.moveEntriesToBeginOfArray(items, [4, 2, 9]).map(({ id }) => id)).toEqual([2, 4, 1, 3]);
});
