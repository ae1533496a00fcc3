import { Injectable, inject } from '@angular/core';
import { compose } from '@ngxs/store/operators';
import { filter, pipe, tap } from 'rxjs';
import { ChatApiService } from '../chat-api.service';
import {
  type LoadLocalMessages,
  LoadMessagesAfterMessageWithIndex,
  type LoadMessagesBeforeMessageWithIndex,
} from '../chat-messages.actions';
import { MessageHelper } from '../rules/message.helper';
import { ChangesUnderWay } from './changes-under-way';
import { held, setHeld } from './held-messages';
import { HistoryWindow } from './history-window';
import { MessageGaps } from './message-gaps';
import { MessageMerger } from './message-merger';
import {
  firstIndex,
  lastIndex,
  markFirstOfConversation,
  markFirstUnread,
  startOfLast,
  touches,
  unbrokenAfter,
  unbrokenBefore,
} from './message-runs';
import type { MessagesContext } from './messages-state.model';
import type { ChatMessage } from '~/core/models/chat-message';

/** Widens the window by a page: from what is held where that suffices, else from the server. */
@Injectable({ providedIn: 'root' })
export class MessagePaging {
  private readonly api = inject(ChatApiService);
  private readonly changes = inject(ChangesUnderWay);
  private readonly gaps = inject(MessageGaps);
  private readonly merger = inject(MessageMerger);
  private readonly window = inject(HistoryWindow);

  loadBefore(context: MessagesContext, action: LoadMessagesBeforeMessageWithIndex) {
    const { conversationId, idx, processFirstUnreadMessage, processFirstMessageOfConversation } = action;
    const { getState, setState } = context;
    const count = action.countToLoad || this.pageSize();
    const oldest = this.window.oldest(conversationId);
    const withStart = (list: ChatMessage[]) =>
      processFirstMessageOfConversation ? markFirstOfConversation(list, oldest) : list;

    const list = held(getState(), conversationId);
    const before = unbrokenBefore(list, idx);
    const hasPage = before.filter(message => !MessageHelper.isDeleted(message)).length >= count;
    if (hasPage || idx - before.length <= oldest) {
      const from = (hasPage && startOfLast(before, count)) || idx - before.length;
      const to = Math.max(lastIndex(getState().currentMessages), idx - 1);
      const marked = withStart(processFirstUnreadMessage ? markFirstUnread(list) : list);
      setState(compose(setHeld(conversationId, marked), this.window.show(conversationId, from, to)));
      return;
    }

    return this.api.loadMessagesBefore(conversationId, count, idx).pipe(
      this.stillNextTo(context, conversationId, idx),
      tap(reply => {
        const marksUnread = processFirstUnreadMessage || reply.some(({ isUnread }) => isUnread);
        const merged = this.merger.mergeWithHeld(getState(), conversationId, reply, marksUnread);
        this.showAll(context, conversationId, withStart(merged));
      }),
    );
  }

  loadAfter(context: MessagesContext, { conversationId, idx, onlyLocal }: LoadMessagesAfterMessageWithIndex) {
    const { getState, setState } = context;
    if (this.window.openId() === null) return;
    const count = this.pageSize();
    const list = held(getState(), conversationId);
    const after = unbrokenAfter(list, idx);
    const reachesNewest = lastIndex(list) > 0 && this.window.isNewest(conversationId, idx + after.length);

    if (after.length && (after.length >= count || reachesNewest)) {
      const shown = getState().currentMessages;
      const to = Math.max(lastIndex(after.slice(0, count || undefined)), lastIndex(shown));
      setState(this.window.show(conversationId, firstIndex(shown) || idx + 1, to));
      return;
    }
    if (reachesNewest) return;

    return this.api.loadMessagesAfter(conversationId, count, idx, onlyLocal).pipe(
      this.stillNextTo(context, conversationId, idx),
      tap(reply => this.showAll(context, conversationId, this.merger.mergeWithHeld(getState(), conversationId, reply))),
    );
  }

  loadLocal({ getState, dispatch }: MessagesContext, { conversationId }: LoadLocalMessages) {
    const last = lastIndex(held(getState(), conversationId));
    return last ? dispatch(new LoadMessagesAfterMessageWithIndex(conversationId!, last, true)) : undefined;
  }

  /** Drops a page when the list has meanwhile been replaced by a distant part of the history. */
  stillNextTo({ getState }: MessagesContext, conversationId: number, index: number) {
    return pipe(
      this.changes.applyToPage(),
      filter(() => touches(held(getState(), conversationId), index)),
    );
  }

  /** Until the chat has been visited nobody has measured its history, and a post's comments page all the same. */
  private pageSize() {
    return this.window.pageSize() || MessageHelper.calculateMaxVisibleMessages();
  }

  private showAll(context: MessagesContext, conversationId: number, messages: ChatMessage[]) {
    context.setState(compose(setHeld(conversationId, messages), this.window.show(conversationId)));
    this.gaps.fill(context, conversationId);
  }
}
