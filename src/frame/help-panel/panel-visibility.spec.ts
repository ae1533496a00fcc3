import { Subject } from 'rxjs';
import { panelVisibility } from './panel-visibility';

it('keeps a panel in the page until it has slid out, and without a gap when it opens again meanwhile', () => {
  vi.useFakeTimers();
  const isOpened$ = new Subject<boolean>();
  const seen: boolean[] = [];
  panelVisibility(isOpened$).subscribe(isVisible => seen.push(isVisible));

  isOpened$.next(true);
  isOpened$.next(false);
  vi.advanceTimersByTime(499);
  isOpened$.next(true);
  vi.advanceTimersByTime(500);
  expect(seen).toEqual([true, true]);

  isOpened$.next(false);
  vi.advanceTimersByTime(500);
  expect(seen).toEqual([true, true, false]);
  vi.useRealTimers();
});
