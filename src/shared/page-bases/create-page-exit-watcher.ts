import { fromEvent, ignoreElements, merge, tap } from 'rxjs';

/** Observes when the page is left or hidden, because browsers may discard hidden pages without warning. */
export function createPageExitWatcher() {
  let unloadEvent: Event | undefined;
  let isLeft = false;
  return {
    changes: merge(
      fromEvent(window, 'beforeunload').pipe(
        tap(event => (unloadEvent = event)),
        ignoreElements(),
      ),
      fromEvent(window, 'pagehide').pipe(tap(() => (isLeft = true))),
      fromEvent(document, 'visibilitychange').pipe(tap(() => (isLeft = isLeft && document.hidden))),
    ),
    /** Whether the browser has asked for confirmation, and the user has left the page anyway. */
    hasUserConfirmedExit() {
      // Browsers show their confirmation dialog only if the user has interacted with the page.
      return isLeft && !!unloadEvent?.defaultPrevented && !!navigator.userActivation?.hasBeenActive;
    },
  };
}
