import { Injectable, inject } from '@angular/core';
import { compose, patch } from '@ngxs/store/operators';
import { filter, switchMap, tap } from 'rxjs';
import { ChatApiService } from '../chat-api.service';
import * as ChatMessagesActions from '../chat-messages.actions';
import { byIndexNumber } from '../rules/message-lists';
import { MessageHelper } from '../rules/message.helper';
import { ChangesUnderWay } from './changes-under-way';
import { held, isEcho, setHeld } from './held-messages';
import { HistoryWindow } from './history-window';
import { MessageGaps } from './message-gaps';
import { MessageMerger } from './message-merger';
import { MessagePaging } from './message-paging';
import { aroundFirstUnread, firstIndex, lastIndex, markFirstUnread, startOfLast } from './message-runs';
import type { MessagesContext, MessagesStateModel } from './messages-state.model';
import type { ChatMessage } from '~/core/models/chat-message';
import { whenEnded } from '~/core/store/when-ended';

type FirstLoad = ChatMessagesActions.LoadConversationMessages | ChatMessagesActions.LoadMessages;
type PageLoad = ChatMessagesActions.LoadLastMessages | ChatMessagesActions.LoadMoreUnreadMessages;

/** Finds the first window of a conversation: at its end, at its first unread message, or around a given one. */
@Injectable({ providedIn: 'root' })
export class MessageHistory {
  private readonly api = inject(ChatApiService);
  private readonly changes = inject(ChangesUnderWay);
  private readonly gaps = inject(MessageGaps);
  private readonly merger = inject(MessageMerger);
  private readonly paging = inject(MessagePaging);
  private readonly window = inject(HistoryWindow);

  /** By conversation, the request whose reply is to place the window. A later wish takes its turn away. */
  private readonly awaited = new Map<number, PageLoad>();
  private newest?: FirstLoad;

  open(context: MessagesContext, action: ChatMessagesActions.LoadConversationMessages) {
    const { conversationId, onlyLocal, messageUid } = action;
    const { getState, setState } = context;
    this.window.leaveFormer(context);
    const fromServer = new ChatMessagesActions.LoadLastMessages(conversationId, onlyLocal, 0, true, messageUid);
    if (messageUid) setState(compose(setHeld(conversationId, []), this.window.empty(conversationId)));
    if (!lastIndex(held(getState(), conversationId)) || !this.window.conversation(conversationId)) {
      return this.begin(context, action, fromServer);
    }
    const list = markFirstUnread(held(getState(), conversationId));
    setState(setHeld(conversationId, list));
    return this.begin(context, action, this.fromHeld(conversationId, list) ?? fromServer);
  }

  openLatest(context: MessagesContext, action: ChatMessagesActions.LoadMessages) {
    const { conversationId, countToLoad, onlyLocal } = action;
    this.window.leaveFormer(context);
    const list = held(context.getState(), conversationId);
    const isBehind = lastIndex(list) < (this.window.newest(conversationId) ?? 0);
    const step =
      list.length >= countToLoad && !isBehind
        ? new ChatMessagesActions.ProcessExistLastMessages(conversationId, countToLoad)
        : new ChatMessagesActions.LoadLastMessages(conversationId, onlyLocal, countToLoad, false);
    return this.begin(context, action, step);
  }

  reload({ getState, dispatch }: MessagesContext) {
    const openId = this.window.openId();
    const showsSome = getState().currentMessages.some(message => !isEcho(message) && !MessageHelper.isDeleted(message));
    if (openId === null || showsSome || this.awaited.has(openId)) return;
    return dispatch(new ChatMessagesActions.LoadConversationMessages(openId, false));
  }

  /** Repeats a first load that failed and has left the open conversation blank. Nobody waits for it. */
  tryAgain({ getState, dispatch }: MessagesContext, conversationId: number) {
    const { newest } = this;
    const { firstLoad, currentMessages } = getState();
    const isBlank = firstLoad === 'failed' && !lastIndex(currentMessages);
    if (isBlank && newest?.conversationId === conversationId && this.window.isOpen(conversationId)) dispatch(newest);
  }

  showUnread(context: MessagesContext, { conversationId }: ChatMessagesActions.ProcessExistUnreadMessages) {
    const list = held(context.getState(), conversationId);
    const page = this.window.pageSize();
    const run = aroundFirstUnread(list, page);
    this.show(context, conversationId, firstIndex(run), lastIndex(run));
    if (run.length < 2 * page) this.loadEarlier(context, conversationId, true, true, 0);
  }

  showLast(context: MessagesContext, { conversationId, countToLoad }: ChatMessagesActions.ProcessExistLastMessages) {
    const list = held(context.getState(), conversationId);
    const size = 2 * this.window.pageSize();
    const isShort = countToLoad ? list.length < countToLoad && firstIndex(list) > 1 : list.length < size;
    this.show(context, conversationId, isShort ? 0 : startOfLast(list, size), Infinity);
    if (isShort) this.loadEarlier(context, conversationId, false, !countToLoad, countToLoad);
  }

  loadMoreUnread(context: MessagesContext, action: ChatMessagesActions.LoadMoreUnreadMessages) {
    const { conversationId, firstUnreadMessage } = action;
    const { getState, setState, dispatch } = context;
    const showUnread = () => dispatch(new ChatMessagesActions.ProcessExistUnreadMessages(conversationId));
    const list = held(getState(), conversationId);
    const place = list.findIndex(({ id }) => id === firstUnreadMessage?.id);
    const lacking = 1.5 * this.window.pageSize() - (list.length - Math.max(place, 0));
    if (lacking <= 0) return showUnread();

    const last = lastIndex(list);
    this.awaited.set(conversationId, action);
    return this.api.loadMessagesAfter(conversationId, lacking, last).pipe(
      this.paging.stillNextTo(context, conversationId, last),
      tap(reply => setState(setHeld(conversationId, this.merger.mergeWithHeld(getState(), conversationId, reply)))),
      filter(() => this.isAwaited(action)),
      switchMap(showUnread),
      whenEnded(() => this.stopAwaiting(action)),
    );
  }

  loadLast(context: MessagesContext, action: ChatMessagesActions.LoadLastMessages) {
    const { conversationId, messageUid, onlyLocal, considerUnread } = action;
    const count = action.countToLoad || this.window.pageSize();
    const newest = this.window.newest(conversationId) ?? Infinity;
    this.awaited.set(conversationId, action);
    return this.api.loadLastMessages(conversationId, messageUid, count, !!onlyLocal, considerUnread).pipe(
      this.changes.applyToPage(),
      filter(() => this.isAwaited(action)),
      tap(reply => {
        const page = reply.toSorted(byIndexNumber);
        const mayStopShort = messageUid || (considerUnread && page.some(({ isUnread }) => isUnread));
        this.replace(context, conversationId, page, !mayStopShort || lastIndex(page) >= newest);
        if (!messageUid) this.correctUnreadCount(context, conversationId);
        this.gaps.fill(context, conversationId);
      }),
      whenEnded(() => this.stopAwaiting(action)),
    );
  }

  /** A page that is still under way will leave the window alone. */
  stopAwaiting(load: PageLoad) {
    if (this.isAwaited(load)) this.awaited.delete(load.conversationId);
  }

  private begin({ dispatch, patchState }: MessagesContext, load: FirstLoad, step: object) {
    this.newest = load;
    this.awaited.delete(load.conversationId);
    patchState({ firstLoad: 'loading' });
    const end = (firstLoad: 'loaded' | 'failed') => this.newest === load && patchState({ firstLoad });
    return dispatch(step).pipe(tap({ error: () => end('failed'), complete: () => end('loaded') }));
  }

  /** The way to a window that starts from what is held, if there is one. */
  private fromHeld(conversationId: number, list: ChatMessage[]) {
    const unread = MessageHelper.getFirstUnreadMessage(list, conversationId);
    const holdsNewest = this.window.isNewest(conversationId, lastIndex(list));
    if (!holdsNewest) return unread && new ChatMessagesActions.LoadMoreUnreadMessages(unread, conversationId);
    return unread && unread.indexNumber !== lastIndex(list)
      ? new ChatMessagesActions.ProcessExistUnreadMessages(conversationId)
      : new ChatMessagesActions.ProcessExistLastMessages(conversationId, 0);
  }

  private isAwaited(load: PageLoad) {
    return this.awaited.get(load.conversationId) === load;
  }

  private show(context: MessagesContext, conversationId: number, from: number, to: number) {
    context.setState(this.window.show(conversationId, from, to));
    this.gaps.fill(context, conversationId);
  }

  /** The window stands already, so the opening neither waits for this page nor fails with it. */
  private loadEarlier(
    { getState, dispatch }: MessagesContext,
    conversationId: number,
    ...how: [marksFirstUnread: boolean, marksFirstOfConversation: boolean, count: number]
  ) {
    const index = firstIndex(held(getState(), conversationId));
    if (index) dispatch(new ChatMessagesActions.LoadMessagesBeforeMessageWithIndex(conversationId, index, ...how));
  }

  /** The page takes the list's place. Echoes stay, and behind the latest page what has come in since it was made. */
  private replace(context: MessagesContext, conversationId: number, page: ChatMessage[], isLatest: boolean) {
    const end = isLatest ? lastIndex(page) : Infinity;
    const kept = held(context.getState(), conversationId).filter(
      message => isEcho(message) || message.indexNumber! > end,
    );
    const uuidsWith = (copy: 'isEmail' | 'isSms') =>
      new Set([...page, ...kept].filter(message => message[copy]).map(({ uuid }) => uuid));
    const sent = { sentEmailIds: uuidsWith('isEmail'), sentSmsIds: uuidsWith('isSms') };
    const list = this.merger.merge(conversationId, kept, page, { ...sent, processFirstUnreadMessage: true });
    const fresh = this.window.isOpen(conversationId)
      ? { ...sent, currentMessages: [], isLastCurrentMessageLoaded: isLatest }
      : {};
    context.setState(
      compose(setHeld(conversationId, list), patch<MessagesStateModel>(fresh), this.window.show(conversationId)),
    );
  }

  /** The conversation counts unread messages, but the server has none up to the newest. */
  private correctUnreadCount({ getState, dispatch }: MessagesContext, conversationId: number) {
    const list = held(getState(), conversationId);
    const isCountWrong =
      !!this.window.conversation(conversationId)?.unreadCount &&
      !MessageHelper.getFirstUnreadMessage(list, conversationId) &&
      this.window.isNewest(conversationId, Math.max(lastIndex(list), this.window.oldest(conversationId) - 1));
    if (isCountWrong && this.window.isOpen(conversationId)) {
      dispatch(new ChatMessagesActions.ReadConversation(conversationId));
    }
  }
}
