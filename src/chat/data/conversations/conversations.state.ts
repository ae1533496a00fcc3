import { Injectable, inject } from '@angular/core';
import { Action, Selector, State } from '@ngxs/store';
import { ConversationCommands } from './conversation-commands';
import { ConversationFeed } from './conversation-feed';
import { isChatConversation, isDashboardConversation } from './conversation-kinds';
import { changeConversation, findConversation } from './conversation-list';
import { ConversationOpening } from './conversation-opening';
import {
  type ConversationsContext as Context,
  type ConversationsStateModel,
  conversationsDefaults,
} from './conversations-state.model';
import { addTyping, removeTyping } from './typing';
import * as ChatConversationsActions from '../chat-conversations.actions';
import { Conversation } from '~/core/models/conversation';
import * as HubActions from '~/hub/hub.actions';

@State<ConversationsStateModel>({ name: 'conversations', defaults: conversationsDefaults })
@Injectable()
export class ConversationsState {
  private readonly feed = inject(ConversationFeed);
  private readonly opening = inject(ConversationOpening);
  private readonly commands = inject(ConversationCommands);

  @Selector()
  static allNotFiltered({ all }: ConversationsStateModel) {
    return all;
  }

  @Selector()
  static currentId({ currentId }: ConversationsStateModel) {
    return currentId;
  }

  @Selector()
  static messageUid({ messageUid }: ConversationsStateModel) {
    return messageUid;
  }

  @Selector()
  static isLoading({ isLoading }: ConversationsStateModel) {
    return isLoading;
  }

  @Selector()
  static isAssignmentLoading({ isAssignmentLoading }: ConversationsStateModel) {
    return isAssignmentLoading;
  }

  @Selector()
  static dataLoaded({ dataLoaded }: ConversationsStateModel) {
    return dataLoaded;
  }

  @Selector()
  static dashboardDataLoaded({ dashboardDataLoaded }: ConversationsStateModel) {
    return dashboardDataLoaded;
  }

  @Selector()
  static typing({ typing }: ConversationsStateModel) {
    return typing;
  }

  @Selector()
  static conversationsInLoading({ conversationsInLoading }: ConversationsStateModel) {
    return conversationsInLoading;
  }

  @Selector([ConversationsState.allNotFiltered])
  static all(all: Conversation[]) {
    return all.filter(isChatConversation);
  }

  @Selector([ConversationsState.allNotFiltered])
  static allDashboard(all: Conversation[]) {
    return all.filter(isDashboardConversation);
  }

  @Selector([ConversationsState.allNotFiltered, ConversationsState.currentId])
  static current(all: Conversation[], currentId: number | null) {
    return all.find(({ id }) => id === currentId);
  }

  @Selector([ConversationsState.current])
  static lastMessageIndexInCurrent(current?: Conversation) {
    return current?.lastIndexNumber ?? 0;
  }

  @Action(ChatConversationsActions.LoadAllChatConversations)
  loadAll(context: Context) {
    return this.feed.loadAll(context);
  }

  @Action(ChatConversationsActions.LoadLocalConversations)
  loadLocal(context: Context) {
    return this.feed.load(context, true);
  }

  @Action(ChatConversationsActions.LoadAllDashboardConversations)
  loadDashboard(context: Context, { payload }: ChatConversationsActions.LoadAllDashboardConversations) {
    return this.feed.loadDashboard(context, payload);
  }

  @Action(HubActions.HubUpdateConversation)
  update(context: Context, { payload }: HubActions.HubUpdateConversation) {
    return this.feed.update(context, payload);
  }

  @Action(HubActions.HubDeleteConversation)
  delete(context: Context, { payload }: HubActions.HubDeleteConversation) {
    return this.feed.delete(context, payload);
  }

  @Action(HubActions.HubSetStatus)
  followConnection() {
    this.feed.forgetEvents();
  }

  @Action(HubActions.HubSynchronization)
  synchronize(context: Context, { payload }: HubActions.HubSynchronization) {
    this.feed.synchronize(context, payload.conversations ?? []);
  }

  @Action(ChatConversationsActions.RefreshConversationsDay)
  refreshDay({ getState, patchState }: Context) {
    patchState({ all: getState().all.map(held => new Conversation(held)) });
  }

  @Action(ChatConversationsActions.OpenConversation, { cancelUncompleted: true })
  open(context: Context, action: ChatConversationsActions.OpenConversation) {
    return this.opening.open(context, action);
  }

  @Action(ChatConversationsActions.OpenDashboardConversation, { cancelUncompleted: true })
  openDashboard(context: Context, action: ChatConversationsActions.OpenDashboardConversation) {
    return this.opening.openDashboard(context, action);
  }

  @Action(ChatConversationsActions.CloseConversation)
  close(context: Context, { shouldNavigate }: ChatConversationsActions.CloseConversation) {
    return this.opening.close(context, shouldNavigate);
  }

  @Action(ChatConversationsActions.HighlightMentionMessage)
  highlight({ patchState }: Context, { muid }: ChatConversationsActions.HighlightMentionMessage) {
    patchState({ messageUid: muid });
  }

  @Action(ChatConversationsActions.ShowConversations)
  show(context: Context, { conversationId }: ChatConversationsActions.ShowConversations) {
    return this.commands.show(context, conversationId);
  }

  @Action(ChatConversationsActions.HideConversation)
  hide(context: Context, { conversationId }: ChatConversationsActions.HideConversation) {
    return this.commands.hide(context, conversationId);
  }

  @Action(ChatConversationsActions.ToggleMuteOfConversation)
  toggleMute(context: Context, { payload }: ChatConversationsActions.ToggleMuteOfConversation) {
    return this.commands.toggleMute(context, payload);
  }

  @Action(ChatConversationsActions.TogglePinOfConversation)
  togglePin(context: Context, { payload }: ChatConversationsActions.TogglePinOfConversation) {
    return this.commands.togglePin(context, payload);
  }

  @Action(ChatConversationsActions.UpdateConversationTitle)
  rename(_: Context, { payload }: ChatConversationsActions.UpdateConversationTitle) {
    return this.commands.rename(payload);
  }

  @Action(ChatConversationsActions.LeaveConversation)
  leave(_: Context, { payload }: ChatConversationsActions.LeaveConversation) {
    return this.commands.leave(payload);
  }

  @Action(ChatConversationsActions.ReloadDataOfConversation)
  reload(_: Context, { payload }: ChatConversationsActions.ReloadDataOfConversation) {
    return this.commands.reload(payload);
  }

  @Action(ChatConversationsActions.UpdateConversationAssignee)
  assign(context: Context, { payload }: ChatConversationsActions.UpdateConversationAssignee) {
    return this.commands.assign(context, payload);
  }

  @Action(ChatConversationsActions.RemoveConversationMember)
  removeMember(context: Context, { payload }: ChatConversationsActions.RemoveConversationMember) {
    return this.commands.removeMember(context, payload);
  }

  @Action(ChatConversationsActions.ReadCountOfMessagesInCurrentConversation)
  countAsRead(
    { getState, setState }: Context,
    { count }: ChatConversationsActions.ReadCountOfMessagesInCurrentConversation,
  ) {
    const open = findConversation(getState(), getState().currentId);
    if (open) setState(changeConversation(open.id, { unreadCount: Math.max(0, (open.unreadCount ?? 0) - count) }));
  }

  @Action(HubActions.HubReadChat)
  setUnreadCount(context: Context, { payload: { conversationId, unreadCount } }: HubActions.HubReadChat) {
    this.feed.countUnread(context, conversationId, unreadCount);
  }

  @Action(HubActions.HubReadMessages)
  setLastRead({ setState }: Context, { conversationId, lastReadIndexNumber }: HubActions.HubReadMessages) {
    setState(changeConversation(conversationId, { lastReadIndexNumber }));
  }

  @Action(HubActions.HubAddTyping)
  addTyping(context: Context, { payload }: HubActions.HubAddTyping) {
    addTyping(context, payload);
  }

  @Action(HubActions.HubAddMessage)
  endTyping(context: Context, { payload: { senderId, conversationId } }: HubActions.HubAddMessage) {
    removeTyping(context, { personId: senderId, conversationId });
  }

  @Action(ChatConversationsActions.RemoveTyping)
  removeTyping(context: Context, { payload }: ChatConversationsActions.RemoveTyping) {
    removeTyping(context, payload);
  }
}
