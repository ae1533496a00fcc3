import { Injectable, inject } from '@angular/core';
import { AsyncSubject, EMPTY, type Observable, Subject, catchError, concatMap, tap } from 'rxjs';
import type { PostedMessage } from '../chat-requests';
import { MessageApiService } from '../message-api.service';

interface Entry {
  message: PostedMessage;
  outcome: AsyncSubject<unknown>;
}

/**
 * Posts one message at a time, so that the server gets them in their order.
 * A failed post is not repeated: the server may have stored it, and only the reply be lost.
 */
@Injectable({ providedIn: 'root' })
export class OutgoingMessageQueue {
  private readonly api = inject(MessageApiService);
  private readonly entries = new Subject<Entry>();

  constructor() {
    this.entries.pipe(concatMap(entry => this.post(entry))).subscribe();
  }

  /** Answers with the outcome of this message's post, which takes place whether or not anybody listens. */
  push(message: PostedMessage): Observable<unknown> {
    const outcome = new AsyncSubject<unknown>();
    this.entries.next({ message, outcome });
    return outcome;
  }

  private post({ message, outcome }: Entry) {
    return this.api.send(message).pipe(
      tap(outcome),
      catchError(() => EMPTY),
    );
  }
}
