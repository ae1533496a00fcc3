import type { HttpErrorResponse } from '@angular/common/http';
import type { Store } from '@ngxs/store';
import { type OperatorFunction, catchError, of, throwError } from 'rxjs';
import { CalendarEventsSelectors } from '../events/calendar-events.selectors';

/**
 * Returns an operator for opening a page offline: if events are cached, a failed connection leads to `fallback` instead
 * of an error.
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
