import { type Observable, defer, of, switchMap, takeLast } from 'rxjs';

/** Asks again when the list that is `held` changed while the reply was under way: it may have been read before that. */
export function askForLatest<Reply>(held: () => unknown, ask: () => Observable<Reply>): Observable<Reply> {
  return defer(() => {
    const before = held();
    return ask().pipe(
      // Until a GET has ended, the next one would only join it.
      takeLast(1),
      switchMap(reply => (held() === before ? of(reply) : askForLatest(held, ask))),
    );
  });
}
