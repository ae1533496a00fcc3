import { Injectable, inject } from '@angular/core';
import { type StateOperator, Store } from '@ngxs/store';
import { ConversationsState } from '../conversations/conversations.state';
import { ChatLayoutState } from '../layout/chat-layout.state';
import { copyMessage } from '../rules/copy-message';
import { changeMessages, endsInEcho, held, isEcho, setHeld } from './held-messages';
import { firstIndex, lastIndex, runOf } from './message-runs';
import type { MessagesContext, MessagesStateModel } from './messages-state.model';
import { MessageTextHelper } from '~/core/helpers/message-text.helper';
import type { ChatMessage } from '~/core/models/chat-message';

type Operator = StateOperator<MessagesStateModel>;

/** The run of the open conversation's held messages that the history shows. No other conversation gets into it. */
@Injectable({ providedIn: 'root' })
export class HistoryWindow {
  private readonly store = inject(Store);
  /** The highest index number that the hub has brought, by conversation: its record learns of it only later. */
  private readonly heard = new Map<number, number>();

  openId() {
    return this.store.selectSnapshot(ConversationsState.currentId);
  }

  isOpen(conversationId: number) {
    return conversationId === this.openId();
  }

  pageSize() {
    return this.store.selectSnapshot(ChatLayoutState.maxVisibleMessages);
  }

  conversation(conversationId: number) {
    return this.store.selectSnapshot(ConversationsState.allNotFiltered).find(({ id }) => id === conversationId);
  }

  /** The index number of the first message that the person may read. */
  oldest(conversationId: number) {
    return (this.conversation(conversationId)?.initialMessageIndexNumber ?? 0) + 1;
  }

  /** The index number of the newest message known to exist; none while the conversation itself is unknown. */
  newest(conversationId: number) {
    const conversation = this.conversation(conversationId);
    return conversation && Math.max(conversation.lastIndexNumber ?? 0, this.heard.get(conversationId) ?? 0);
  }

  isNewest(conversationId: number, index: number) {
    return index >= (this.newest(conversationId) ?? Infinity);
  }

  /** The window is this conversation's, and ends before the conversation does. */
  showsOlder({ currentMessages }: MessagesStateModel, conversationId: number) {
    if (!currentMessages.length || !this.isOpen(conversationId)) return false;
    return Math.max(lastIndex(currentMessages), this.oldest(conversationId) - 1) < (this.newest(conversationId) ?? 0);
  }

  hear({ conversationId, indexNumber }: ChatMessage) {
    this.heard.set(conversationId, Math.max(indexNumber ?? 0, this.heard.get(conversationId) ?? 0));
  }

  /** Shows the held messages from one index number to another; without them, all. */
  show(conversationId: number, from = 0, to = Infinity): Operator {
    return state => {
      if (!this.isOpen(conversationId)) return state;
      const list = held(state, conversationId);
      const last = lastIndex(list);
      const isAtEnd = to >= last && (state.isLastCurrentMessageLoaded || this.isNewest(conversationId, last));
      const run = runOf(list, from, to);
      // An echo belongs after the newest message, not after an old page; but one that is shown stays.
      const keepsEchoes = isAtEnd || !last || endsInEcho(state.currentMessages);
      const currentMessages = keepsEchoes ? run : run.slice(0, run.findLastIndex(message => !isEcho(message)) + 1);
      return { ...state, currentMessages, isLastCurrentMessageLoaded: isAtEnd };
    };
  }

  empty(conversationId: number): Operator {
    return state =>
      this.isOpen(conversationId) ? { ...state, currentMessages: [], isLastCurrentMessageLoaded: false } : state;
  }

  /** Stores a list. The window grows at each end that it shared with the former list, and keeps an echo at its end. */
  hold(conversationId: number, messages: ChatMessage[]): Operator {
    return state => {
      const { currentMessages: shown, isLastCurrentMessageLoaded } = state;
      const stored = setHeld(conversationId, messages)(state);
      const former = held(state, conversationId);
      const isAtEnd = isLastCurrentMessageLoaded || lastIndex(shown) === lastIndex(former) || endsInEcho(shown);
      if (!isAtEnd && !lastIndex(shown)) return stored;
      const from = firstIndex(shown) === firstIndex(former) ? 0 : firstIndex(shown);
      return this.show(conversationId, from, isAtEnd ? Infinity : lastIndex(shown))(stored);
    };
  }

  /** Keeps the first shown message and takes all that is held after it. */
  rebuild({ getState, setState }: MessagesContext) {
    const openId = this.openId();
    const shown = getState().currentMessages;
    if (!shown.length || openId === null) return;
    const list = held(getState(), openId);
    const from = firstIndex(shown);
    const isHeld = !from || list.some(({ indexNumber }) => indexNumber === from);
    setState(this.show(openId, isHeld ? from : lastIndex(list)));
  }

  /** Forgets what was shown of a conversation that is no longer open. */
  leaveFormer({ getState, patchState }: MessagesContext) {
    const openId = this.openId();
    const [shown] = getState().currentMessages;
    if (shown?.conversationId === openId) return;
    patchState({
      currentMessages: [],
      isLastCurrentMessageLoaded: false,
      ...(shown && openId !== null && { sentSmsIds: new Set(), sentEmailIds: new Set() }),
    });
  }

  /** In every held list: a stale "today" would also hide the first message of the new day among yesterday's. */
  refreshDays({ setState }: MessagesContext) {
    const withItsDay = (message: ChatMessage) => {
      const messageDay = MessageTextHelper.getMessageDay(message.createTime);
      return messageDay === message.messageDay ? message : copyMessage(message, { messageDay });
    };
    setState(changeMessages(withItsDay, 'requiredActions', 'savedMessages'));
  }
}
