import type { HttpInterceptorFn } from '@angular/common/http';
import { Injectable, inject, signal } from '@angular/core';
import { finalize } from 'rxjs';

/** How many requests are on their way. */
@Injectable({ providedIn: 'root' })
export class PendingRequests {
  readonly count = signal(0);

  started() {
    this.count.update(count => count + 1);
  }

  ended() {
    this.count.update(count => count - 1);
  }
}

export const countPendingRequests: HttpInterceptorFn = (request, next) => {
  const pending = inject(PendingRequests);
  pending.started();
  return next(request).pipe(finalize(() => pending.ended()));
};
