import { type Observable, defer, of, switchMap, takeLast } from 'rxjs';

/**
 * Sends a request that reloads a cached list, and sends it again if the list in the store has changed in the meantime:
 * the server may have read its reply before that change.
 */
export function requestUntilListIsStable<Reply>(
  readList: () => unknown,
  sendRequest: () => Observable<Reply>,
): Observable<Reply> {
  return defer(() => {
    const listBefore = readList();
    return sendRequest().pipe(
      // Wait until this request has ended. Otherwise its repetition would share the reply instead of being sent.
      takeLast(1),
      switchMap(reply => (readList() === listBefore ? of(reply) : requestUntilListIsStable(readList, sendRequest))),
    );
  });
}
