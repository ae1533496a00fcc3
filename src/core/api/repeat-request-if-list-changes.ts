import { type Observable, defer, of, switchMap, takeLast } from 'rxjs';

/**
 * Reloads a list. If the stored list changes during the request, loads it again, because the reply may lack that
 * change.
 */
export function repeatRequestIfListChanges<Reply>(
  readList: () => unknown,
  sendRequest: () => Observable<Reply>,
): Observable<Reply> {
  return defer(() => {
    const listBefore = readList();
    return sendRequest().pipe(
      // Wait until the request has completed. Before that, a repeated `httpGet` would return the old reply instead of
      // sending a new request.
      takeLast(1),
      switchMap(reply => (readList() === listBefore ? of(reply) : repeatRequestIfListChanges(readList, sendRequest))),
    );
  });
}
