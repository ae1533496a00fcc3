import { Subject } from 'rxjs';
import { rushing } from './rushing';

beforeEach(() => vi.useFakeTimers());
afterEach(() => vi.useRealTimers());

it.each([
  ['reading pace', 16, 20, false],
  ['a fling', 16, 80, true],
  ['leaps of the scroll bar, however rare', 5000, 900, true],
])('%s', (_, pause, step, isRush) => {
  const offsets = new Subject<number>();
  let isRushing = false;
  rushing(offsets).subscribe(value => (isRushing = value));
  for (const turn of [1, 2, 3]) {
    vi.advanceTimersByTime(pause);
    offsets.next(turn * step);
  }

  expect(isRushing).toBe(isRush);
  vi.advanceTimersByTime(250);
  expect(isRushing).toBe(false);
});
