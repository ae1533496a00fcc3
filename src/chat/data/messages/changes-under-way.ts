import { Injectable } from '@angular/core';
import { type MonoTypeOperatorFunction, defer, map, tap } from 'rxjs';
import { type MessageChange, replacedBy } from './held-messages';
import type { ChatMessage } from '~/core/models/chat-message';
import { whenEnded } from '~/core/store/when-ended';

class Notes {
  readonly changes: MessageChange[] = [];
  requests = 0;
}

/**
 * A reply can be older than what the hub told while it was under way, and would undo an edit, a deletion or a
 * reaction. So what is told meanwhile is noted, and done to the reply as well.
 */
@Injectable({ providedIn: 'root' })
export class ChangesUnderWay {
  private readonly open = new Set<Notes>();
  /** Pages share their notes, because a request may join an earlier one of the same address. */
  private readonly ofPages = new Notes();

  /** The change must do no harm to a message that has it already. */
  note(change: MessageChange) {
    for (const { changes } of this.open) changes.push(change);
  }

  applyToPage() {
    return this.applyFrom(this.ofPages);
  }

  /** For the messages that changed while the hub was away: they are news to every request that left before. */
  applyToRefresh(): MonoTypeOperatorFunction<ChatMessage[]> {
    const earlier = [...this.open];
    const tellEarlier = (messages: ChatMessage[]) => {
      for (const notes of earlier) if (notes.requests) notes.changes.push(replacedBy(messages));
    };
    return request => request.pipe(this.applyFrom(new Notes()), tap(tellEarlier));
  }

  private applyFrom(notes: Notes): MonoTypeOperatorFunction<ChatMessage[]> {
    return request =>
      defer(() => {
        notes.requests += 1;
        this.open.add(notes);
        return request;
      }).pipe(
        map(reply => (reply ?? []).map(message => notes.changes.reduce((result, change) => change(result), message))),
        whenEnded(() => {
          if (--notes.requests) return;
          notes.changes.length = 0;
          this.open.delete(notes);
        }),
      );
  }
}
