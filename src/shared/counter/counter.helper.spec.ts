import { CounterHelper } from './counter.helper';

it.each([undefined, 0, -3])('a counter is empty for numbers below 1 (%s)', count => {
  expect(CounterHelper.getCount(count)).toBeNull();
});

it.each([
  ['1', 1, undefined],
  ['99', 99, undefined],
  ['99+', 100, undefined],
  ['3+', 5, 3],
])('a counter shows numbers above its limit as the limit with a plus sign (%s)', (text, count, max) => {
  expect(CounterHelper.getCount(count, max)).toBe(text);
});
