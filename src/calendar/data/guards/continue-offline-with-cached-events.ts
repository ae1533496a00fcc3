import type { HttpErrorResponse } from '@angular/common/http';
import type { Store } from '@ngxs/store';
import { type OperatorFunction, catchError, of, throwError } from 'rxjs';
import { CalendarEventsSelectors } from '../events/calendar-events.selectors';

/**
 * Returns an operator that lets the calendar open offline. If the server can't be reached but events are cached, it
 * emits `fallback` instead of the error.
 */
export function continueOfflineWithCachedEvents<Reply, Fallback>(
  store: Store,
  fallback: Fallback,
): OperatorFunction<Reply, Reply | Fallback> {
  return catchError((failure: HttpErrorResponse) => {
    const isCached = store.selectSnapshot(CalendarEventsSelectors.events).length > 0;
    return failure.status === 0 && isCached ? of(fallback) : throwError(() => failure);
  });
}
