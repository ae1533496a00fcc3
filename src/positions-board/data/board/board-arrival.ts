import type { HttpErrorResponse } from '@angular/common/http';
import { Injectable, inject } from '@angular/core';
import {
  EMPTY,
  type Observable,
  type ObservableNotification,
  catchError,
  dematerialize,
  first,
  forkJoin,
  map,
  materialize,
  shareReplay,
  switchMap,
} from 'rxjs';
import { Failures } from '~/core/api/failures';
import { whileSame } from '~/core/api/while-same';

/**
 * A board comes in several replies, while another one may still be on the screen: they enter the store together, or
 * not at all.
 */
@Injectable({ providedIn: 'root' })
export class BoardArrival {
  private readonly failures = inject(Failures);
  private arrivals = 0;
  private replies: Observable<ObservableNotification<unknown>>[] = [];

  /** Another board is asked for, or none: what is still on its way counts no more. */
  begin() {
    this.arrivals += 1;
    this.replies = [];
  }

  /** Waits for the other replies, and fails when one of them has. */
  together<Reply>(request: Observable<Reply>) {
    const { replies } = this;
    const reply = request.pipe(materialize(), first(), shareReplay(1));
    replies.push(reply);
    return reply.pipe(
      switchMap(own => forkJoin(replies).pipe(map(all => (all.find(({ kind }) => kind === 'E') as typeof own) ?? own))),
      whileSame(() => this.arrivals),
      dematerialize(),
      catchError(failure => this.bearRefusal(failure)),
    );
  }

  /** A board that is gone, or not for this person, doesn't come; asking again would not help. */
  private bearRefusal(failure: HttpErrorResponse) {
    if (![403, 404].includes(failure.status)) throw failure;
    this.failures.tell(failure, 'POSITIONS_BOARD.GONE');
    return EMPTY;
  }
}
