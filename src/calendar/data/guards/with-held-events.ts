import type { HttpErrorResponse } from '@angular/common/http';
import type { Store } from '@ngxs/store';
import { type OperatorFunction, catchError, of, throwError } from 'rxjs';
import { CalendarEventsSelectors } from '../events/calendar-events.selectors';

/** Without a line a page opens with the events that are held. Whatever the server answers counts. */
export function withHeldEvents<Reply, Instead>(
  store: Store,
  instead: Instead,
): OperatorFunction<Reply, Reply | Instead> {
  return catchError((failure: HttpErrorResponse) => {
    const isHeld = store.selectSnapshot(CalendarEventsSelectors.events).length > 0;
    return failure.status === 0 && isHeld ? of(instead) : throwError(() => failure);
  });
}
