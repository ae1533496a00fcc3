import { Injectable, signal } from '@angular/core';
import { type Observable, Subject, defer, finalize } from 'rxjs';

/**
 * Counts the requests in flight, for the loading bar. Requests of services that work in the background aren't counted.
 */
@Injectable({ providedIn: 'root' })
export class PendingRequests {
  readonly count = signal(0);
  /**
   * Emits right after a request has started. Observers of `count` aren't notified of requests that end before the next
   * rendering.
   */
  readonly started = new Subject<void>();

  showInLoadingBar<Reply>(request: Observable<Reply>): Observable<Reply> {
    return defer(() => {
      this.count.update(count => count + 1);
      queueMicrotask(() => this.started.next());
      return request.pipe(finalize(() => this.count.update(count => count - 1)));
    });
  }
}
