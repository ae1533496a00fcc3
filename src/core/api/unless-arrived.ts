import type { HttpErrorResponse } from '@angular/common/http';
import { type Observable, type OperatorFunction, catchError, map, of } from 'rxjs';
import { brokenOff } from './pending-saves';

/** A failure without a status may have been a success: `look` tells. Whoever is leaving doesn't wait for that. */
export function unlessArrived<Reply>(look: () => Observable<boolean>): OperatorFunction<Reply, Reply | null> {
  return catchError((failure: HttpErrorResponse) => {
    if (failure.status || failure.statusText === brokenOff) throw failure;
    return look().pipe(
      catchError(() => of(false)),
      map(hasArrived => {
        if (!hasArrived) throw failure;
        return null;
      }),
    );
  });
}
