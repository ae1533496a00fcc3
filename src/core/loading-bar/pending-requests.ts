import { Injectable, signal } from '@angular/core';
import { type Observable, defer, finalize } from 'rxjs';

/**
 * Counts the requests in flight, for the loading bar. Requests of services that work in the background aren't counted.
 */
@Injectable({ providedIn: 'root' })
export class PendingRequests {
  readonly count = signal(0);

  showInLoadingBar<Reply>(request: Observable<Reply>): Observable<Reply> {
    return defer(() => {
      this.count.update(count => count + 1);
      return request.pipe(finalize(() => this.count.update(count => count - 1)));
    });
  }
}
