import { Injectable, inject } from '@angular/core';
import { type Observable, finalize, tap } from 'rxjs';
import { ChatApiService } from '../chat-api.service';
import { LoadMessagesForPeriod, LoadMissedMessages, UpdateMessagesWithRequiredAction } from '../chat-messages.actions';
import { ChangesUnderWay } from './changes-under-way';
import { held } from './held-messages';
import { HistoryWindow } from './history-window';
import { MessageMerger } from './message-merger';
import { type Hole, firstIndex, holesIn, lastIndex, touches } from './message-runs';
import type { MessagesContext } from './messages-state.model';
import type { ChatMessage } from '~/core/models/chat-message';

/**
 * Asks for what the open conversation lacks: holes in its held list, and the end of a window that showed the newest
 * message. The list itself tells what is missing, so whatever a failed request leaves is found again next time.
 */
@Injectable({ providedIn: 'root' })
export class MessageGaps {
  private readonly api = inject(ChatApiService);
  private readonly changes = inject(ChangesUnderWay);
  private readonly merger = inject(MessageMerger);
  private readonly window = inject(HistoryWindow);

  /** Gaps whose request is under way, and whether they are to be looked at again when it ends. */
  private readonly asked = new Map<string, boolean>();
  /** By conversation, the first message taken while it counted as empty: no hole tells of those before it. */
  private readonly lateStarts = new Map<number, number>();

  /** Nobody waits for it. */
  fill(context: MessagesContext, conversationId: number) {
    if (!this.window.isOpen(conversationId)) return;
    this.fillHoles(context, conversationId);
    const from = this.reached(context, conversationId);
    const to = this.window.newest(conversationId) ?? 0;
    if (context.getState().isLastCurrentMessageLoaded && from < to && this.mayAsk(endOf(conversationId))) {
      context.dispatch(new LoadMissedMessages(conversationId, from, to, from));
    }
  }

  /** Messages that came while the window did not count as at its end were not taken. */
  reachEnd(context: MessagesContext) {
    context.patchState({ isLastCurrentMessageLoaded: true });
    const openId = this.window.openId();
    if (openId !== null && lastIndex(context.getState().currentMessages)) this.fill(context, openId);
  }

  noteLateStart(conversationId: number, index: number) {
    this.lateStarts.set(conversationId, index);
  }

  /** Starts after the last held message, whatever the conversation's record said before. */
  loadMissed(context: MessagesContext, { conversationId, toIndex, oldLastIndexNumber }: LoadMissedMessages) {
    if (!this.window.isOpen(conversationId)) return;
    this.fillHoles(context, conversationId);
    const state = context.getState();
    const from = lastIndex(held(state, conversationId));
    const count = Math.max(toIndex, this.window.newest(conversationId) ?? 0) - this.reached(context, conversationId);
    const followsEnd = state.isLastCurrentMessageLoaded || (from > 0 && from === oldLastIndexNumber);
    if (!followsEnd || count <= 0 || !this.mayAsk(endOf(conversationId))) return;
    const request = this.api.loadMessagesAfter(conversationId, count, from);
    return this.take(context, conversationId, endOf(conversationId), { from, to: from + count }, request);
  }

  loadPeriod(context: MessagesContext, { conversationId, fromIndex: from, toIndex: to }: LoadMessagesForPeriod) {
    const request = this.api.loadMessagesForPeriod(conversationId, from, to);
    return this.take(context, conversationId, holeOf(conversationId, from), { from, to }, request);
  }

  private fillHoles(
    { getState, dispatch }: MessagesContext,
    conversationId: number,
    mayAsk = (gap: string) => this.mayAsk(gap),
  ) {
    const list = held(getState(), conversationId);
    const holes = holesIn(list);
    const start = firstIndex(list);
    if (start > this.window.oldest(conversationId) && start === this.lateStarts.get(conversationId)) {
      holes.unshift({ from: 0, to: start });
    }
    for (const { from, to } of holes) {
      if (mayAsk(holeOf(conversationId, from))) dispatch(new LoadMessagesForPeriod(conversationId, from, to));
    }
  }

  /** The request under way may be lost with an old connection: whoever comes meanwhile gets a turn after it. */
  private mayAsk(gap: string) {
    if (!this.asked.has(gap)) return true;
    this.asked.set(gap, true);
    return false;
  }

  private take(
    context: MessagesContext,
    conversationId: number,
    gap: string,
    { from, to }: Hole,
    request: Observable<ChatMessage[]>,
  ) {
    this.asked.set(gap, false);
    return request.pipe(
      this.changes.applyToPage(),
      tap(reply => {
        const list = held(context.getState(), conversationId);
        if (!reply.length || !touches(list, from, to)) return;
        const merged = this.merger.mergeWithHeld(context.getState(), conversationId, reply);
        context.setState(this.window.hold(conversationId, merged));
        context.dispatch(new UpdateMessagesWithRequiredAction(reply));
        // The server may have answered with a part only.
        if (merged.length > list.length) this.asked.set(gap, true);
      }),
      finalize(() => {
        const looksAgain = this.asked.get(gap);
        this.asked.delete(gap);
        if (looksAgain) this.lookAgain(context, conversationId, gap);
      }),
    );
  }

  /** A hole's second look earns no other gap a turn: two that can't be filled would keep each other asking. */
  private lookAgain(context: MessagesContext, conversationId: number, gap: string) {
    if (!this.window.isOpen(conversationId)) return;
    if (gap === endOf(conversationId)) this.fill(context, conversationId);
    else this.fillHoles(context, conversationId, hole => !this.asked.has(hole));
  }

  private reached({ getState }: MessagesContext, conversationId: number) {
    return Math.max(lastIndex(held(getState(), conversationId)), this.window.oldest(conversationId) - 1);
  }
}

const endOf = (conversationId: number) => `${conversationId}/end`;
const holeOf = (conversationId: number, from: number) => `${conversationId}/${from}`;
