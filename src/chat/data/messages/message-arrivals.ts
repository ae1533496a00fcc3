import { Injectable, inject } from '@angular/core';
import { compose } from '@ngxs/store/operators';
import { ChatFilesPostNotSentFiles } from '../chat-files.actions';
import { ReceiveMessage, UpdateCurrentMessages, UpdateMessagesWithRequiredAction } from '../chat-messages.actions';
import type { UpdateConversationMessagesAfterSynchronization } from '../chat.actions';
import { isDashboardConversation } from '../conversations/conversation-kinds';
import { byIndexNumber } from '../rules/message-lists';
import { MessageHelper } from '../rules/message.helper';
import { ChangesUnderWay } from './changes-under-way';
import { changed, held, replacedBy, setHeld } from './held-messages';
import { HistoryWindow } from './history-window';
import { MessageGaps } from './message-gaps';
import { MessageHistory } from './message-history';
import { MessageMerger } from './message-merger';
import { firstIndex, lastIndex, touches, unbrokenAfter } from './message-runs';
import type { MessagesContext } from './messages-state.model';
import type { ChatMessage } from '~/core/models/chat-message';
import type { HubAddMessage, HubUpdateMessage } from '~/hub/hub.actions';

/** Takes in whole messages that come unasked: new and changed ones from the hub, and those of a synchronization. */
@Injectable({ providedIn: 'root' })
export class MessageArrivals {
  private readonly changes = inject(ChangesUnderWay);
  private readonly gaps = inject(MessageGaps);
  private readonly history = inject(MessageHistory);
  private readonly merger = inject(MessageMerger);
  private readonly window = inject(HistoryWindow);

  add(context: MessagesContext, { payload: message }: HubAddMessage) {
    const { conversationId, attachments } = message;
    if (!this.window.conversation(conversationId)) return;
    this.window.hear(message);
    this.history.tryAgain(context, conversationId);
    this.addMessageToAll(context, message);
    this.gaps.fill(context, conversationId);

    context.dispatch(new UpdateMessagesWithRequiredAction([message]));
    if (attachments?.some(({ content }) => !content)) context.dispatch(new ChatFilesPostNotSentFiles());
    context.dispatch(new ReceiveMessage(message));
  }

  update(context: MessagesContext, { payload: message }: HubUpdateMessage) {
    const { conversationId } = message;
    const list = held(context.getState(), conversationId);
    this.changes.note(replacedBy([message]));
    this.replaceSaved(context, [message]);
    const isHeld = hasUuidOf(list, message);
    if (isHeld) this.leapTo(context, message);
    if (isHeld || (lastIndex(list) > 0 && isWithinOrNext(list, message))) {
      this.take(context, conversationId, [message], !this.window.isOpen(conversationId));
    }
    if (list.length) this.refreshOpen(context, [message]);
  }

  synchronize(context: MessagesContext, { messages }: UpdateConversationMessagesAfterSynchronization) {
    if (!messages.length) return;
    const sorted = messages.toSorted(byIndexNumber);
    this.replaceSaved(context, sorted);

    const heldIds = MessageHelper.getMessageIds(context.getState().all);
    const known = sorted.filter(({ id }) => heldIds.has(id));
    for (const conversationId of new Set(known.map(message => message.conversationId))) {
      this.take(context, conversationId, known, false);
    }

    const openId = this.window.openId();
    if (openId === null) return;
    const list = held(context.getState(), openId);
    const ofOpen = sorted.filter(({ conversationId }) => conversationId === openId);
    const next = unbrokenAfter(ofOpen, lastIndex(list));
    if (next.length) this.take(context, openId, next, !MessageHelper.getFirstUnreadMessage(list, openId));
    if (ofOpen.length) this.refreshOpen(context, ofOpen);
  }

  /** Across a gap a message is taken only where the person would miss it: at the window's end, or for its echo. */
  private addMessageToAll(context: MessagesContext, message: ChatMessage) {
    const { conversationId, indexNumber } = message;
    const list = held(context.getState(), conversationId);
    const isOpen = this.window.isOpen(conversationId);
    const isAtEnd = isOpen && context.getState().isLastCurrentMessageLoaded;
    const last = lastIndex(list);
    const fits =
      !indexNumber ||
      (isAtEnd && indexNumber > last) ||
      (last ? touches(list, indexNumber) : indexNumber <= this.window.oldest(conversationId));
    if (!fits && !hasUuidOf(list, message)) return;
    if (!fits) this.leapTo(context, message);

    if (isAtEnd && !last && indexNumber) this.gaps.noteLateStart(conversationId, indexNumber);
    this.take(context, conversationId, [message], !isOpen);
  }

  /** The list begins anew with an answer from an old page: the gap may be thousands of messages wide. */
  private leapTo({ getState, setState }: MessagesContext, { conversationId, indexNumber }: ChatMessage) {
    if (!indexNumber || touches(held(getState(), conversationId), indexNumber)) return;
    setState(compose(setHeld(conversationId, []), this.window.empty(conversationId)));
  }

  private take(context: MessagesContext, conversationId: number, messages: ChatMessage[], marksFirstUnread: boolean) {
    const merged = this.merger.mergeWithHeld(context.getState(), conversationId, messages, marksFirstUnread);
    context.setState(this.window.hold(conversationId, merged));
  }

  private replaceSaved({ getState, patchState }: MessagesContext, messages: ChatMessage[]) {
    patchState({ savedMessages: changed(getState().savedMessages, replacedBy(messages)) });
  }

  private refreshOpen({ dispatch }: MessagesContext, messages: ChatMessage[]) {
    const [{ conversationId }] = messages;
    if (!this.window.isOpen(conversationId)) return;
    const conversation = this.window.conversation(conversationId);
    const hasRequests = !conversation || !isDashboardConversation(conversation);
    if (hasRequests) dispatch(new UpdateMessagesWithRequiredAction(messages));
    dispatch(new UpdateCurrentMessages());
  }
}

function hasUuidOf(list: ChatMessage[], { uuid }: ChatMessage) {
  return !!uuid && list.findLastIndex(message => message.uuid === uuid) >= 0;
}

function isWithinOrNext(list: ChatMessage[], { indexNumber = 0 }: ChatMessage) {
  return indexNumber >= firstIndex(list) && indexNumber <= lastIndex(list) + 1;
}
