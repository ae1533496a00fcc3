import { playedPart, playingTime } from './playing-time';

it.each([
  [65, 200, '1:05 / 3:20', 32],
  [0, 42.9, '0:00 / 0:42', 0],
  [6.119999, 12, '0:06 / 0:12', 51],
  [3, NaN, '0:03', 0],
  [3, Infinity, '0:03', 0],
])('%d of %d seconds read %s, %d %%', (current, duration, text, percents) => {
  expect([playingTime(current, duration), playedPart(current, duration)]).toEqual([text, percents]);
});
