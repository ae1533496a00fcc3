import type { HttpErrorResponse } from '@angular/common/http';
import type { Store } from '@ngxs/store';
import { type OperatorFunction, catchError, of, throwError } from 'rxjs';
import { CalendarEventsSelectors } from '../events/calendar-events.selectors';

/**
 * When offline, lets a page open with cached events, replacing the failed response by `fallback`. Errors returned by
 * the server are passed on.
 */
export function fallBackWhenOfflineWithCachedEvents<Reply, Fallback>(
  store: Store,
  fallback: Fallback,
): OperatorFunction<Reply, Reply | Fallback> {
  return catchError((failure: HttpErrorResponse) => {
    const isCached = store.selectSnapshot(CalendarEventsSelectors.events).length > 0;
    return failure.status === 0 && isCached ? of(fallback) : throwError(() => failure);
  });
}
