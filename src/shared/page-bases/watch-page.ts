import { fromEvent, ignoreElements, merge, tap } from 'rxjs';

/** Follows the page out of sight, from where browsers may discard it without a word, and to its end. */
export function watchPage() {
  let question: Event | undefined;
  let isLeft = false;
  return {
    changes: merge(
      fromEvent(window, 'beforeunload').pipe(
        tap(event => (question = event)),
        ignoreElements(),
      ),
      fromEvent(window, 'pagehide').pipe(tap(() => (isLeft = true))),
      fromEvent(document, 'visibilitychange').pipe(tap(() => (isLeft &&= document.hidden))),
    ),
    /** Browsers ask nothing on a page that nobody has touched. */
    isLeftKnowingly: () => isLeft && !!question?.defaultPrevented && !!navigator.userActivation?.hasBeenActive,
  };
}
