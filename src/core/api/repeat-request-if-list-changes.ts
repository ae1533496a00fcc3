import { type Observable, defer, of, switchMap, takeLast } from 'rxjs';

/**
 * Reloads a cached list. If the list in the store changes during the request, loads it again, because the reply may not
 * contain that change.
 */
export function repeatRequestIfListChanges<Reply>(
  readList: () => unknown,
  sendRequest: () => Observable<Reply>,
): Observable<Reply> {
  return defer(() => {
    const listBefore = readList();
    return sendRequest().pipe(
      // Wait until the request has completed. While it is in flight, `sendRequest` would return the same request again.
      takeLast(1),
      switchMap(reply => (readList() === listBefore ? of(reply) : repeatRequestIfListChanges(readList, sendRequest))),
    );
  });
}
