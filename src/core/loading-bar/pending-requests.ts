import { Injectable, signal } from '@angular/core';
import { type Observable, defer, finalize } from 'rxjs';

/** How many requests are on their way that somebody waits for. */
@Injectable({ providedIn: 'root' })
export class PendingRequests {
  readonly count = signal(0);

  track<Reply>(request: Observable<Reply>): Observable<Reply> {
    return defer(() => {
      this.count.update(count => count + 1);
      return request.pipe(finalize(() => this.count.update(count => count - 1)));
    });
  }
}
