import { type Observable, filter, map, pairwise, startWith, switchMap, timer, timestamp } from 'rxjs';

/** Pixels a millisecond at which nobody can make out a tile. */
const rush = 2;
/** Milliseconds without such a move after which it is over. */
const rest = 250;

/** Whether a view flies along, by its scroll offsets. */
export const rushing = (offsets: Observable<number>) =>
  offsets.pipe(
    startWith(0),
    timestamp(),
    pairwise(),
    filter(([from, to]) => Math.abs(to.value - from.value) > rush * Math.min(to.timestamp - from.timestamp, rest)),
    switchMap(() =>
      timer(rest).pipe(
        map(() => false),
        startWith(true),
      ),
    ),
  );
