import { CounterHelper } from './counter.helper';

it.each([undefined, 0, -3])('a counter shows nothing for zero and negative numbers (%s)', count => {
  expect(CounterHelper.getCount(count)).toBeNull();
});

it.each([
  ['1', 1, undefined],
  ['99', 99, undefined],
  ['99+', 100, undefined],
  ['3+', 5, 3],
])('a counter shows its limit and a plus sign for larger numbers, for example "99+" (%s)', (text, count, max) => {
  expect(CounterHelper.getCount(count, max)).toBe(text);
});
