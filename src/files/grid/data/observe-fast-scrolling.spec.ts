import { Subject } from 'rxjs';
import { observeFastScrolling } from './observe-fast-scrolling';

beforeEach(() => vi.useFakeTimers());
afterEach(() => vi.useRealTimers());

it.each([
  ['slow scrolling', 16, 20, false],
  ['a fling', 16, 80, true],
  ['large jumps with the scroll bar, even with long pauses', 5000, 900, true],
])('scrolling counts as fast above two pixels per millisecond (%s)', (_, pause, step, expected) => {
  const offsets = new Subject<number>();
  let isFast = false;
  observeFastScrolling(offsets).subscribe(value => (isFast = value));
  for (const count of [1, 2, 3]) {
    vi.advanceTimersByTime(pause);
    offsets.next(count * step);
  }

  expect(isFast).toBe(expected);
  vi.advanceTimersByTime(250);
  expect(isFast).toBe(false);
});
