import { type Observable, map, of, switchMap, timer } from 'rxjs';

const closingTime = 500;

/** Whether an element must be in the page: at once when it opens, and until it has slid out. */
export function panelVisibility(isOpened$: Observable<boolean>) {
  return isOpened$.pipe(switchMap(isOpened => (isOpened ? of(true) : timer(closingTime).pipe(map(() => false)))));
}
