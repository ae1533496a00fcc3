import { type Place, nextPlace } from './next-place';

/** The team, a position with two people, one that refuses, an empty one. */
const others = [0, 2, null, 0];
const at = (list: number, index = 0): Place => ({ list, index });

it.each([
  ['ArrowRight', at(-1), at(0, 2)],
  ['ArrowRight', at(0, 1), at(2)],
  ['ArrowRight', at(2), at(2)],
  ['ArrowLeft', at(2), at(0, 2)],
  ['ArrowLeft', at(0, 2), at(-1)],
  ['ArrowLeft', at(-1), at(-1)],
  ['ArrowUp', at(0, 2), at(0, 1)],
  ['ArrowUp', at(0), at(0)],
  ['ArrowDown', at(0, 1), at(0, 2)],
  ['ArrowDown', at(0, 2), at(0, 2)],
  ['ArrowDown', at(-1), at(-1)],
])('%s leads from %o to %o', (key, from, to) => {
  expect(nextPlace(key, from, others)).toEqual(to);
});

it('stays where the last lists refuse', () => {
  expect(nextPlace('ArrowRight', at(0), [0, 2, null, null])).toEqual(at(0));
});
