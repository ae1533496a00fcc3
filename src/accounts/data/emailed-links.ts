import { Injectable, inject } from '@angular/core';
import { RedirectCommand, Router } from '@angular/router';
import { Store, type TypedSelector } from '@ngxs/store';
import { type Observable, catchError, of, switchMap, throwError } from 'rxjs';
import { Failures } from '~/core/api/failures';
import { isRefusal } from '~/core/api/is-refusal';

const clientTooOld = 460;

/** For the guards and resolvers of pages that are opened from an email. */
@Injectable({ providedIn: 'root' })
export class EmailedLinks {
  private readonly store = inject(Store);
  private readonly router = inject(Router);
  private readonly failures = inject(Failures);

  /** What the action has loaded for a link. One that is refused, or stands for nothing, leads to the sign-in page. */
  load<Found>(action: object, found: TypedSelector<Found | null>, goneKey: string) {
    return this.store.dispatch(action).pipe(
      switchMap(() => {
        const value = this.store.selectSnapshot(found);
        return value ? of(value) : this.turnAway(null, goneKey);
      }),
      catchError(failure =>
        isRefusal(failure) && failure.status !== clientTooOld
          ? this.turnAway(failure, goneKey)
          : throwError(() => failure),
      ),
    );
  }

  turnAway(failure: unknown, key: string): Observable<RedirectCommand> {
    this.failures.tell(failure, key, { keyWins: true, anyStatus: true });
    return of(new RedirectCommand(this.router.parseUrl('/login'), { replaceUrl: true }));
  }
}
