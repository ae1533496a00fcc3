import { removeByUuid, removeItems, updateItems } from './list-operators';

const list = ['a', 'b', 'c', 'd'].map(name => ({ name }));
const [a, b, c, d] = list;

it.each([
  ['by two indices', [0, 2], [b, d]],
  ['nothing for an index past the end', [0, 9], list],
  ['nothing without an index', [], list],
  ['by a condition', ({ name }: { name: string }) => name > 'b', [a, b]],
  ['nothing if no item meets the condition', () => false, list],
])('removeItems returns a copy of the list without the selected items (%s)', (_, selection, expected) => {
  const given = Object.freeze([...list]) as typeof list;
  const result = removeItems<{ name: string }>(selection)(given);
  expect(result).toEqual(expected);
  expect(result).not.toBe(given);
});

it('updateItems changes only the list items with the given indices, or those that meet the given condition', () => {
  const isB = ({ name }: { name: string }) => name === 'b';
  expect(updateItems<{ name: string; age?: number }>(isB, { age: 3 })(list)).toEqual([a, { name: 'b', age: 3 }, c, d]);
  expect(updateItems<{ name: string }>([3], ({ name }) => ({ name: name + name }))(list)).toEqual([
    a,
    b,
    c,
    { name: 'dd' },
  ]);
  expect(updateItems<number>(value => value > 1, 7 as never)([1, 2, 3])).toEqual([1, 7, 7]);
});

it.each([
  ['the selected item is 0', [0], 5],
  ['the new value is 0', [1], 0],
])('updateItems treats 0 as a missing value and then leaves the whole list unchanged (%s)', (_, selection, value) => {
  expect(updateItems<number>(selection, value as never)([0, 1])).toEqual([0, 1]);
});

it('removeByUuid removes the item with the given uuid', () => {
  const items = [{ uuid: 'x' }, { uuid: 'y' }, {}];
  expect(removeByUuid('x')(items)).toEqual([{ uuid: 'y' }, {}]);
});
