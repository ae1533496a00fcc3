import { Injectable, inject } from '@angular/core';
import { Action, type NgxsOnInit, Selector, State, Store } from '@ngxs/store';
import { map } from 'rxjs';
import { askBeforeLeaving } from './ask-before-leaving';
import { ChatApiService } from './chat-api.service';
import { chatChildStates } from './chat-child-states';
import { ReloadAllContacts } from './chat-contacts.actions';
import { LoadLocalConversations } from './chat-conversations.actions';
import { LoadLocalMessages } from './chat-messages.actions';
import type { ChatContext, ChatStateModel } from './chat-state.model';
import { CHAT_STATE } from './chat-state.token';
import * as ChatActions from './chat.actions';
import { ConversationCreation } from './conversations/conversation-creation';
import { ConversationsState } from './conversations/conversations.state';
import { MidnightRefresher } from './midnight-refresher';
import { MessageNotices } from './notices/message-notices';
import { OutdatedMessages } from './outdated-messages';
import { CurrentUserState } from '~/core/session/current-user.state';
import { HubAddMessage, HubSynchronization } from '~/hub/hub.actions';
import { GatheredRequest } from '~/notifications/gathered-request';
import { GrowingPauses } from '~/notifications/growing-pauses';

@State<ChatStateModel>({
  name: CHAT_STATE,
  defaults: { newChat: null, unreadCount: 0 },
  children: chatChildStates,
})
@Injectable()
export class ChatState implements NgxsOnInit {
  private readonly api = inject(ChatApiService);
  private readonly store = inject(Store);
  private readonly creation = inject(ConversationCreation);
  private readonly midnight = inject(MidnightRefresher);
  private readonly notices = inject(MessageNotices);
  private readonly outdatedMessages = inject(OutdatedMessages);
  private readonly countRequest = new GatheredRequest<{ unreadCount: number }>();
  private readonly countPauses = new GrowingPauses();

  @Selector()
  static unreadCount({ unreadCount }: ChatStateModel) {
    return unreadCount;
  }

  constructor() {
    askBeforeLeaving();
  }

  ngxsOnInit() {
    this.midnight.start();
  }

  @Action(ChatActions.LoadUnreadMessagesCount)
  loadUnreadCount({ patchState, dispatch }: ChatContext) {
    const askAgain = () => dispatch(new ChatActions.LoadUnreadMessagesCount());
    const send = () =>
      this.api.getUnreadCount().pipe(
        map(reply => ({ unreadCount: reply?.count ?? 0 })),
        this.countPauses.repeatOnFailure(askAgain),
      );
    return this.countRequest.ask(send, patchState);
  }

  @Action(ChatActions.LoadLocalData)
  loadLocalData({ dispatch }: ChatContext) {
    const openId = this.store.selectSnapshot(ConversationsState.currentId);
    return dispatch([new ReloadAllContacts(), new LoadLocalConversations(), new LoadLocalMessages(openId)]);
  }

  @Action(ChatActions.NavigateToPrivateChat)
  navigateToPrivateChat(context: ChatContext, { payload }: ChatActions.NavigateToPrivateChat) {
    return this.creation.followLink(context, payload);
  }

  @Action(ChatActions.OpenPrivateConversation)
  openPrivate(context: ChatContext, action: ChatActions.OpenPrivateConversation) {
    return this.creation.openPrivate(context, action);
  }

  @Action(ChatActions.OpenFeatureConversation)
  openFeature(context: ChatContext, action: ChatActions.OpenFeatureConversation) {
    return this.creation.openFeature(context, action);
  }

  @Action(ChatActions.CreateConversation)
  create(context: ChatContext, { payload }: ChatActions.CreateConversation) {
    return this.creation.create(context, payload);
  }

  @Action(ChatActions.CreatingConversation)
  awaitCreation({ patchState }: ChatContext, { payload }: ChatActions.CreatingConversation) {
    patchState({ newChat: payload });
  }

  @Action(ChatActions.CreateConversationFailed)
  giveUpCreation({ patchState }: ChatContext) {
    patchState({ newChat: null });
  }

  @Action(ChatActions.CreateConversationSuccess)
  finishCreation(context: ChatContext, { payload }: ChatActions.CreateConversationSuccess) {
    return this.creation.finish(context, payload);
  }

  /** The synchronization doesn't wait for any of this, nor fail with it. */
  @Action(HubSynchronization)
  synchronize({ dispatch }: ChatContext, { payload }: HubSynchronization) {
    this.midnight.catchUp();
    if (this.store.selectSnapshot(CurrentUserState.currentTeamId)) dispatch(new ChatActions.LoadUnreadMessagesCount());
    this.outdatedMessages.refresh(payload.updateMessageIds ?? []);
  }

  @Action(HubAddMessage)
  announce(_: ChatContext, { payload }: HubAddMessage) {
    if (payload) this.notices.announce(payload);
  }
}
