import { Injectable, inject } from '@angular/core';
import { Action, Selector, State, type StateContext, Store } from '@ngxs/store';
import { type Observable, filter, map, of, switchMap, tap } from 'rxjs';
import { ChatApiService } from '../chat-api.service';
import { ConversationChange } from '../chat-conversations.actions';
import { LoadLastMessages } from '../chat-messages.actions';
import { ConversationsState } from '../conversations/conversations.state';
import * as MessagesSearchActions from '../messages-search.actions';
import { MessageHistory } from '../messages/message-history';
import { MessagesState } from '../messages/messages.state';
import { afterChange, searchAmong, toHits } from './search-hits';
import { whileSame } from '~/core/api/while-same';
import { AppConstants } from '~/core/build/app-constants';
import type { MessageSearchResult } from '~/core/models/message-search-result';
import { whenEnded } from '~/core/store/when-ended';
import { HubStateSelectors } from '~/hub/hub-state.selectors';
import { HubUpdateMessage } from '~/hub/hub.actions';

export interface MessagesSearchStateModel {
  /** The place in `result` of the hit that is shown. */
  current: number | null;
  /** One entry for each occurrence, the newest first. */
  result: MessageSearchResult[];
  search: string | null;
}

type Context = StateContext<MessagesSearchStateModel>;

const defaults: MessagesSearchStateModel = { current: null, result: [], search: null };

@State<MessagesSearchStateModel>({ name: 'messagesSearch', defaults })
@Injectable()
export class MessagesSearchState {
  private readonly api = inject(ChatApiService);
  private readonly history = inject(MessageHistory);
  private readonly store = inject(Store);

  /** The search under way; `search` follows only with the hits. */
  private asked?: MessagesSearchActions.SetSearch;
  /** The load of the history around the hit that is to be shown next. */
  private page?: LoadLastMessages;

  @Selector()
  static current({ current }: MessagesSearchStateModel) {
    return current;
  }

  @Selector()
  static result({ result }: MessagesSearchStateModel) {
    return result;
  }

  @Selector()
  static search({ search }: MessagesSearchStateModel) {
    return search;
  }

  @Action(MessagesSearchActions.SetSearch, { cancelUncompleted: true })
  setSearch(context: Context, action: MessagesSearchActions.SetSearch) {
    const { search } = action;
    const conversationId = this.openId();
    if (conversationId === null) return;
    this.dropPage();
    this.asked = action;
    return this.find(conversationId, search).pipe(
      whileSame(() => [this.openId(), this.asked?.search]),
      map(answer => toHits(answer ?? [])),
      switchMap(hits => (hits.length ? this.reach(context, hits[0]).pipe(map(() => hits)) : of(hits))),
      switchMap(hits => context.dispatch(new MessagesSearchActions.SetSearchResult(hits, search))),
      whenEnded(() => {
        if (this.asked === action) this.asked = undefined;
      }),
    );
  }

  @Action(MessagesSearchActions.SetSearchResult)
  setResult({ setState }: Context, { result, search }: MessagesSearchActions.SetSearchResult) {
    setState({ current: result.length ? 0 : null, result, search });
  }

  @Action([MessagesSearchActions.NextSearch, MessagesSearchActions.PrevSearch], { cancelUncompleted: true })
  move(context: Context, action: MessagesSearchActions.NextSearch | MessagesSearchActions.PrevSearch) {
    const { current, result } = context.getState();
    if (current === null || this.asked) return;
    this.dropPage();
    const place =
      action instanceof MessagesSearchActions.NextSearch
        ? result.findIndex((hit, other) => other > current && !hit.isDeleted)
        : result.findLastIndex((hit, other) => other < current && !hit.isDeleted);
    if (place < 0) return;
    return this.reach(context, result[place]).pipe(tap(() => context.patchState({ current: place })));
  }

  @Action(MessagesSearchActions.ClearSearch)
  clear({ setState }: Context) {
    this.giveUp();
    setState(defaults);
  }

  @Action(ConversationChange)
  followConversation({ getState, dispatch }: Context) {
    this.giveUp();
    return getState().search ? dispatch(new MessagesSearchActions.ClearSearch()) : undefined;
  }

  @Action(HubUpdateMessage)
  followMessage({ getState, patchState }: Context, { payload: message }: HubUpdateMessage) {
    const { result, search } = getState();
    if (!result.length || !search || message.conversationId !== this.openId()) return;
    patchState({ result: afterChange(result, message, search) });
  }

  private find(conversationId: number, search: string): Observable<MessageSearchResult[]> {
    const canAsk = AppConstants.isNative || this.store.selectSnapshot(HubStateSelectors.isConnected);
    return canAsk ? this.api.search(conversationId, search) : of(searchAmong(this.shown(), search));
  }

  /** Answers once the hit's message is in the window. */
  private reach({ dispatch }: Context, { messageIndex, uuid }: MessageSearchResult): Observable<void> {
    const conversationId = this.openId();
    if (conversationId === null || this.shown().some(({ indexNumber }) => indexNumber === messageIndex)) {
      return of(undefined);
    }
    const page = new LoadLastMessages(conversationId, false, 0, true, uuid);
    this.page = page;
    return dispatch(page).pipe(filter(() => this.page === page));
  }

  private giveUp() {
    this.asked = undefined;
    this.dropPage();
  }

  /** A blank window gets the page all the same: no other is on its way to it. */
  private dropPage() {
    if (this.page && this.shown().length) this.history.stopAwaiting(this.page);
    this.page = undefined;
  }

  private openId() {
    return this.store.selectSnapshot(ConversationsState.currentId);
  }

  private shown() {
    return this.store.selectSnapshot(MessagesState.currentMessages);
  }
}
