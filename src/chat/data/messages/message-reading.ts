import { Injectable, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { Actions, Store, ofActionDispatched } from '@ngxs/store';
import { EMPTY, catchError, concat, concatMap, defer, filter, merge, tap } from 'rxjs';
import { changeMessagesOf, held, readUpTo } from './held-messages';
import { HistoryWindow } from './history-window';
import { lastIndex } from './message-runs';
import type { MessagesContext } from './messages-state.model';
import { ChatApiService } from '../chat-api.service';
import { OpenConversation, ReadCountOfMessagesInCurrentConversation } from '../chat-conversations.actions';
import { LastMessageLoaded, LoadConversationMessages, ReadConversation } from '../chat-messages.actions';
import { MessageApiService } from '../message-api.service';
import { MessageHelper } from '../rules/message.helper';
import { isRefusal } from '~/core/api/is-refusal';
import { PlatformState } from '~/core/layout/platform.state';
import { HubStateSelectors } from '~/hub/hub-state.selectors';

/** Marks messages as read, here first and then on the server. What shows on a paused device has not been seen. */
@Injectable({ providedIn: 'root' })
export class MessageReading {
  private readonly store = inject(Store);
  private readonly window = inject(HistoryWindow);
  private readonly chatApi = inject(ChatApiService);
  private readonly messageApi = inject(MessageApiService);

  /** Reports that were lost: up to which index number each conversation was read. */
  private readonly unreported = new Map<number, number>();

  constructor() {
    const openings = inject(Actions).pipe(ofActionDispatched(OpenConversation));
    const connections = this.store.select(HubStateSelectors.isConnected).pipe(filter(Boolean));
    merge(openings, connections)
      .pipe(takeUntilDestroyed())
      .subscribe(() => this.unreported.forEach((upTo, id) => this.report(id, upTo).subscribe()));
  }

  read({ getState, setState, dispatch }: MessagesContext, keys: ReadonlySet<string>) {
    const openId = this.window.openId();
    if (this.isPaused || !openId) return;
    const seen = held(getState(), openId).filter(({ uuid, id }) => keys.has(uuid) || keys.has(String(id)));
    const upTo = lastIndex(seen);
    if (!upTo) return;
    setState(changeMessagesOf(openId, readUpTo(upTo)));
    const settled = seen.filter(message => message.isUnread && !MessageHelper.isMessageRequireAction(message));
    dispatch(new ReadCountOfMessagesInCurrentConversation(settled.length));
    return this.report(openId, upTo);
  }

  readConversation(conversationId: number) {
    return this.isPaused ? undefined : this.chatApi.readConversation(conversationId);
  }

  /** The server's last page begins at the first unread message, so it is asked for only once everything is read. */
  goToLatest(context: MessagesContext, conversationId: number) {
    if (!this.window.isOpen(conversationId)) return;
    const isNewestHeld = this.window.isNewest(conversationId, lastIndex(held(context.getState(), conversationId)));
    const show = defer(() => this.showLatest(context, conversationId)).pipe(catchError(() => EMPTY));
    const read = defer(() => context.dispatch(new ReadConversation(conversationId))).pipe(catchError(() => EMPTY));
    return isNewestHeld ? merge(show, read) : concat(read, show);
  }

  private showLatest({ getState, setState, dispatch }: MessagesContext, id: number) {
    if (!this.window.isOpen(id)) return EMPTY;
    setState(changeMessagesOf(id, readUpTo(Infinity)));
    return dispatch(new LoadConversationMessages(id, false)).pipe(
      filter(() => this.window.isOpen(id) && !this.window.showsOlder(getState(), id)),
      concatMap(() => dispatch(new LastMessageLoaded())),
    );
  }

  private report(conversationId: number, upTo: number) {
    const lost = () => this.unreported.get(conversationId) ?? 0;
    return this.messageApi.readMessages(conversationId, upTo).pipe(
      tap({
        error: failure => {
          if (isRefusal(failure)) this.unreported.delete(conversationId);
          else this.unreported.set(conversationId, Math.max(upTo, lost()));
        },
        complete: () => lost() <= upTo && this.unreported.delete(conversationId),
      }),
    );
  }

  private get isPaused() {
    return this.store.selectSnapshot(PlatformState.devicePaused);
  }
}
