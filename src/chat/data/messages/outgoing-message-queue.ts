import { Injectable, inject } from '@angular/core';
import {
  AsyncSubject,
  EMPTY,
  type Observable,
  Subject,
  catchError,
  concatMap,
  groupBy,
  mergeMap,
  takeUntil,
  timer,
} from 'rxjs';
import type { PostedMessage } from '../chat-requests';
import { MessageApiService } from '../message-api.service';
import { whenEnded } from '~/core/store/when-ended';

interface Entry {
  message: PostedMessage;
  outcome: AsyncSubject<unknown>;
}

const longestWait = 30_000;

/**
 * Posts the messages of a conversation one at a time, so that the server gets them in their order.
 * A failed post is not repeated: the server may have stored it, and only the reply be lost.
 */
@Injectable({ providedIn: 'root' })
export class OutgoingMessageQueue {
  private readonly api = inject(MessageApiService);
  private readonly entries = new Subject<Entry>();
  private unanswered = 0;

  get isBusy() {
    return this.unanswered > 0;
  }

  constructor() {
    this.entries
      .pipe(
        groupBy(({ message }) => message.conversationId),
        mergeMap(ofConversation => ofConversation.pipe(concatMap(entry => this.post(entry)))),
      )
      .subscribe();
  }

  /** Answers with the outcome of this message's post, which takes place whether or not anybody listens. */
  push(message: PostedMessage): Observable<unknown> {
    const outcome = new AsyncSubject<unknown>();
    this.unanswered += 1;
    this.entries.next({ message, outcome });
    return outcome;
  }

  /** Ends early when no answer comes: one that is late still counts, but holds nothing up. */
  private post({ message, outcome }: Entry) {
    this.api
      .send(message)
      .pipe(whenEnded(() => (this.unanswered -= 1)))
      .subscribe(outcome);
    return outcome.pipe(
      takeUntil(timer(longestWait)),
      catchError(() => EMPTY),
    );
  }
}
