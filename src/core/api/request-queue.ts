import {
  AsyncSubject,
  EMPTY,
  type Observable,
  catchError,
  concat,
  defer,
  ignoreElements,
  takeUntil,
  timer,
} from 'rxjs';

/** Sends requests one after the other, so that the server hears the last one last. */
export class RequestQueue {
  private last: Observable<unknown> = EMPTY;

  /** @param patience How long, in milliseconds, a request waits for one that may hang on a lost connection. */
  constructor(private readonly patience = 10_000) {}

  add<Reply>(send: () => Observable<Reply>): Observable<Reply> {
    const reply = new AsyncSubject<Reply>();
    const endOfLast = this.last.pipe(
      ignoreElements(),
      takeUntil(timer(this.patience)),
      catchError(() => EMPTY),
    );
    concat(endOfLast, defer(send)).subscribe(reply);
    this.last = reply;
    return reply;
  }
}
