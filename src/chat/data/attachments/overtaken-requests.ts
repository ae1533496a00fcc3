import { type Observable, last, of, switchMap } from 'rxjs';

/** A reply may or may not know of what happened while it was under way, so such a question is put again. */
export class OvertakenRequests {
  private changes = 0;
  private lastReset = 0;
  private readonly lastChanges = new Map<number, number>();

  /** A file has come to the conversation, or has left it. */
  noteChange(conversationId: number) {
    this.lastChanges.set(conversationId, ++this.changes);
  }

  noteReset() {
    this.lastReset = ++this.changes;
  }

  ask<Reply>(conversationId: number, send: () => Observable<Reply>): Observable<Reply> {
    const askedAt = this.changes;
    const isOvertaken = () => Math.max(this.lastReset, this.lastChanges.get(conversationId) ?? 0) > askedAt;
    return send().pipe(
      // Until a GET has ended, the next one would only join it.
      last(),
      switchMap(reply => (isOvertaken() ? this.ask(conversationId, send) : of(reply))),
    );
  }
}
