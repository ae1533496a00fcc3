import { type Observable, filter, map, pairwise, startWith, switchMap, timer, timestamp } from 'rxjs';

/** Speed, in pixels per millisecond, from which tiles can't be recognised any more. */
const fastSpeed = 2;
/** Milliseconds after the last fast movement until the scrolling no longer counts as fast. */
const stopDelay = 250;

/** Emits whether a view is being scrolled fast, calculated from its scroll offsets. */
export const observeFastScrolling = (offsets: Observable<number>) =>
  offsets.pipe(
    startWith(0),
    timestamp(),
    pairwise(),
    filter(
      ([from, to]) => Math.abs(to.value - from.value) > fastSpeed * Math.min(to.timestamp - from.timestamp, stopDelay),
    ),
    switchMap(() =>
      timer(stopDelay).pipe(
        map(() => false),
        startWith(true),
      ),
    ),
  );
