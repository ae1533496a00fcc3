import {
  AsyncSubject,
  EMPTY,
  type MonoTypeOperatorFunction,
  type Observable,
  catchError,
  concat,
  defer,
  identity,
  ignoreElements,
  takeUntil,
  timer,
} from 'rxjs';

/** How long, in milliseconds, a request waits for one that may hang on a lost connection. */
const patience = 10_000;

/** Sends requests one after the other, so that the server hears the last one last. */
export class RequestQueue {
  private last: Observable<unknown> = EMPTY;

  /** `follow` sees the request from now on, its wait included. */
  add<Reply>(send: () => Observable<Reply>, follow: MonoTypeOperatorFunction<Reply> = identity): Observable<Reply> {
    const reply = new AsyncSubject<Reply>();
    const endOfLast = this.last.pipe(
      ignoreElements(),
      takeUntil(timer(patience)),
      catchError(() => EMPTY),
    );
    concat(endOfLast, defer(send)).pipe(follow).subscribe(reply);
    this.last = reply;
    return reply;
  }
}
