import { EMPTY, type Observable, catchError, exhaustMap, throwError, timer } from 'rxjs';

const interval = 5000;

/** Asks at once and then every five seconds, for as long as somebody listens. A lost request is no reason to stop. */
export function askAgainAndAgain<Reply>(ask: () => Observable<Reply>): Observable<Reply> {
  return timer(0, interval).pipe(
    exhaustMap(() => ask().pipe(catchError(error => (isFinal(error) ? throwError(() => error) : EMPTY)))),
    catchError(() => EMPTY),
  );
}

function isFinal(error?: { status?: number }) {
  return error?.status === 401 || error?.status === 404;
}
