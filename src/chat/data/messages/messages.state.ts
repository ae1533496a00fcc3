import { Injectable, inject } from '@angular/core';
import { Action, type NgxsOnInit, Selector, State, Store } from '@ngxs/store';
import { first } from 'rxjs';
import { CloseConversation, OpenConversation } from '../chat-conversations.actions';
import * as ChatFilesActions from '../chat-files.actions';
import { CloseSidenav } from '../chat-layout.actions';
import { RemoveReadConfirmationRequest } from '../chat-message-attachments.actions';
import * as ChatMessagesActions from '../chat-messages.actions';
import { UpdateConversationMessagesAfterSynchronization } from '../chat.actions';
import { ConversationsState } from '../conversations/conversations.state';
import { HistoryWindow } from './history-window';
import { outgoingMessages, returnDrafts, takeOutgoing, unsentDrafts } from './kept-drafts';
import { MessageArrivals } from './message-arrivals';
import { MessageDelivery } from './message-delivery';
import { MessageEvents } from './message-events';
import { MessageGaps } from './message-gaps';
import { MessageHistory } from './message-history';
import { MessageOperations } from './message-operations';
import { MessagePaging } from './message-paging';
import { MessageReading } from './message-reading';
import { MessageReturn } from './message-return';
import { MessageSaving } from './message-saving';
import { MessageSending } from './message-sending';
import { MessageWriting } from './message-writing';
import { type MessagesContext, type MessagesStateModel, messagesDefaults } from './messages-state.model';
import { OpenRequests } from './open-requests';
import { CurrentUserState } from '~/core/session/current-user.state';
import * as HubActions from '~/hub/hub.actions';
import { keepUnsavedWork } from '~/shared/page-bases/keep-unsaved-work';

@State<MessagesStateModel>({ name: 'messages', defaults: messagesDefaults })
@Injectable()
export class MessagesState implements NgxsOnInit {
  private readonly store = inject(Store);
  private readonly arrivals = inject(MessageArrivals);
  private readonly delivery = inject(MessageDelivery);
  private readonly events = inject(MessageEvents);
  private readonly gaps = inject(MessageGaps);
  private readonly history = inject(MessageHistory);
  private readonly operations = inject(MessageOperations);
  private readonly paging = inject(MessagePaging);
  private readonly reading = inject(MessageReading);
  private readonly requests = inject(OpenRequests);
  private readonly returning = inject(MessageReturn);
  private readonly saving = inject(MessageSaving);
  private readonly sending = inject(MessageSending);
  private readonly window = inject(HistoryWindow);
  private readonly writing = inject(MessageWriting);

  constructor() {
    keepUnsavedWork(() => [
      ...unsentDrafts(
        this.store.selectSnapshot(MessagesState.notSent),
        this.store.selectSnapshot(ConversationsState.allDashboard),
      ),
      ...outgoingMessages(this.store.selectSnapshot(MessagesState.all)),
    ]);
  }

  ngxsOnInit(context: MessagesContext) {
    // What the tab holds of somebody else is gone by then.
    this.store
      .select(CurrentUserState.userId)
      .pipe(first(Boolean))
      .subscribe(() => {
        context.setState(returnDrafts());
        this.delivery.resume(context, takeOutgoing());
      });
  }

  @Selector()
  static all({ all }: MessagesStateModel) {
    return all;
  }

  @Selector()
  static currentMessages({ currentMessages }: MessagesStateModel) {
    return currentMessages;
  }

  @Selector()
  static firstLoad({ firstLoad }: MessagesStateModel) {
    return firstLoad;
  }

  @Selector()
  static requiredActions({ requiredActions }: MessagesStateModel) {
    return requiredActions;
  }

  @Selector()
  static messagesLength({ messagesLength }: MessagesStateModel) {
    return messagesLength;
  }

  @Selector()
  static notSent({ notSent }: MessagesStateModel) {
    return notSent;
  }

  @Selector()
  static editingIds({ editingIds }: MessagesStateModel) {
    return editingIds;
  }

  @Selector()
  static sentSmsIds({ sentSmsIds }: MessagesStateModel) {
    return sentSmsIds;
  }

  @Selector()
  static sentEmailIds({ sentEmailIds }: MessagesStateModel) {
    return sentEmailIds;
  }

  @Selector()
  static isLastCurrentMessageLoaded({ isLastCurrentMessageLoaded }: MessagesStateModel) {
    return isLastCurrentMessageLoaded;
  }

  @Selector()
  static selectedReadConfirmation({ selectedReadConfirmation }: MessagesStateModel) {
    return selectedReadConfirmation;
  }

  @Selector()
  static savedMessages({ savedMessages }: MessagesStateModel) {
    return savedMessages;
  }

  @Selector()
  static savedMessagesCount({ savedMessagesCount }: MessagesStateModel) {
    return savedMessagesCount;
  }

  @Selector()
  static searchSavedMessages({ searchSavedMessages }: MessagesStateModel) {
    return searchSavedMessages;
  }

  @Selector()
  static draftMessages({ draftMessages }: MessagesStateModel) {
    return draftMessages;
  }

  @Action(ChatMessagesActions.LoadConversationMessages)
  loadConversation(context: MessagesContext, action: ChatMessagesActions.LoadConversationMessages) {
    return this.history.open(context, action);
  }

  @Action(ChatMessagesActions.LoadMessages)
  loadLatest(context: MessagesContext, action: ChatMessagesActions.LoadMessages) {
    return this.history.openLatest(context, action);
  }

  @Action(ChatMessagesActions.ReloadConversationMessages)
  reloadConversation(context: MessagesContext) {
    return this.history.reload(context);
  }

  @Action(ChatMessagesActions.ProcessExistUnreadMessages)
  showUnread(context: MessagesContext, action: ChatMessagesActions.ProcessExistUnreadMessages) {
    return this.history.showUnread(context, action);
  }

  @Action(ChatMessagesActions.ProcessExistLastMessages)
  showLast(context: MessagesContext, action: ChatMessagesActions.ProcessExistLastMessages) {
    return this.history.showLast(context, action);
  }

  @Action(ChatMessagesActions.LoadMoreUnreadMessages)
  loadMoreUnread(context: MessagesContext, action: ChatMessagesActions.LoadMoreUnreadMessages) {
    return this.history.loadMoreUnread(context, action);
  }

  @Action(ChatMessagesActions.LoadLastMessages)
  loadLast(context: MessagesContext, action: ChatMessagesActions.LoadLastMessages) {
    return this.history.loadLast(context, action);
  }

  @Action(ChatMessagesActions.LoadMessagesBeforeMessageWithIndex)
  loadBefore(context: MessagesContext, action: ChatMessagesActions.LoadMessagesBeforeMessageWithIndex) {
    return this.paging.loadBefore(context, action);
  }

  @Action(ChatMessagesActions.LoadMessagesAfterMessageWithIndex)
  loadAfter(context: MessagesContext, action: ChatMessagesActions.LoadMessagesAfterMessageWithIndex) {
    return this.paging.loadAfter(context, action);
  }

  @Action(ChatMessagesActions.LoadLocalMessages)
  loadLocal(context: MessagesContext, action: ChatMessagesActions.LoadLocalMessages) {
    return this.paging.loadLocal(context, action);
  }

  @Action(ChatMessagesActions.UpdateCurrentMessages)
  rebuildWindow(context: MessagesContext) {
    return this.window.rebuild(context);
  }

  @Action(ChatMessagesActions.RefreshMessagesDay)
  refreshDays(context: MessagesContext) {
    return this.window.refreshDays(context);
  }

  @Action(ChatMessagesActions.LeaveFormerConversation)
  leaveFormer(context: MessagesContext) {
    return this.window.leaveFormer(context);
  }

  /** The conversations may refuse to close, and may hear of it after this slice: the next action knows. */
  @Action(CloseConversation)
  followClosing({ dispatch }: MessagesContext) {
    return dispatch(new ChatMessagesActions.LeaveFormerConversation());
  }

  @Action(ChatMessagesActions.LastMessageLoaded)
  reachEnd(context: MessagesContext) {
    return this.gaps.reachEnd(context);
  }

  @Action(ChatMessagesActions.LoadMissedMessages)
  loadMissed(context: MessagesContext, action: ChatMessagesActions.LoadMissedMessages) {
    return this.gaps.loadMissed(context, action);
  }

  @Action(ChatMessagesActions.LoadMissedMessages)
  repeatFailedLoad(context: MessagesContext, { conversationId }: ChatMessagesActions.LoadMissedMessages) {
    return this.history.tryAgain(context, conversationId);
  }

  @Action(ChatMessagesActions.LoadMessagesForPeriod)
  loadPeriod(context: MessagesContext, action: ChatMessagesActions.LoadMessagesForPeriod) {
    return this.gaps.loadPeriod(context, action);
  }

  @Action(HubActions.HubAddMessage)
  addMessage(context: MessagesContext, action: HubActions.HubAddMessage) {
    return this.arrivals.add(context, action);
  }

  @Action(HubActions.HubUpdateMessage)
  updateMessage(context: MessagesContext, action: HubActions.HubUpdateMessage) {
    return this.arrivals.update(context, action);
  }

  @Action(UpdateConversationMessagesAfterSynchronization)
  synchronize(context: MessagesContext, action: UpdateConversationMessagesAfterSynchronization) {
    return this.arrivals.synchronize(context, action);
  }

  @Action(HubActions.HubUploadedAttachment)
  takeUpload(context: MessagesContext, action: HubActions.HubUploadedAttachment) {
    return this.events.takeUpload(context, action);
  }

  @Action(HubActions.HubProcessedExternalLinks)
  takeLinks(context: MessagesContext, action: HubActions.HubProcessedExternalLinks) {
    return this.events.takeLinks(context, action);
  }

  @Action(HubActions.HubAddOrUpdateContacts)
  takeContacts(context: MessagesContext, action: HubActions.HubAddOrUpdateContacts) {
    return this.events.takeContacts(context, action);
  }

  @Action(HubActions.HubReadMessage)
  markConfirmed(context: MessagesContext, action: HubActions.HubReadMessage) {
    return this.events.markConfirmed(context, action);
  }

  @Action(HubActions.HubReadMessages)
  markReadUpTo(context: MessagesContext, action: HubActions.HubReadMessages) {
    return this.events.markReadUpTo(context, action);
  }

  @Action(HubActions.HubAddReadStatus)
  markSeenByOthers(context: MessagesContext, action: HubActions.HubAddReadStatus) {
    return this.events.markSeenByOthers(context, action);
  }

  @Action(HubActions.HubMessageSaved)
  addSaved(context: MessagesContext, action: HubActions.HubMessageSaved) {
    return this.events.addSaved(context, action);
  }

  @Action(HubActions.HubMessageUnsaved)
  removeSaved(context: MessagesContext, action: HubActions.HubMessageUnsaved) {
    return this.events.removeSaved(context, action);
  }

  @Action(HubActions.HubMessagesUnsaved)
  removeAllSaved(context: MessagesContext, action: HubActions.HubMessagesUnsaved) {
    return this.events.removeAllSaved(context, action);
  }

  @Action(HubActions.HubAddMessageReaction)
  takeReaction(context: MessagesContext, action: HubActions.HubAddMessageReaction) {
    return this.events.takeReaction(context, action);
  }

  @Action(HubActions.HubDeleteMessageReaction)
  removeReaction(context: MessagesContext, action: HubActions.HubDeleteMessageReaction) {
    return this.events.removeReaction(context, action);
  }

  @Action(HubActions.HubUpdateAttachmentStatus)
  takeAttachmentStatus(context: MessagesContext, action: HubActions.HubUpdateAttachmentStatus) {
    return this.events.takeAttachmentStatus(context, action);
  }

  @Action(ChatMessagesActions.InitNotSentMessage)
  initDraft(context: MessagesContext, { conversationId }: ChatMessagesActions.InitNotSentMessage) {
    return this.writing.init(context, conversationId);
  }

  @Action(ChatMessagesActions.UpdateBodyOfNotSentMessage)
  setText(context: MessagesContext, action: ChatMessagesActions.UpdateBodyOfNotSentMessage) {
    return this.writing.setText(context, action);
  }

  @Action(ChatMessagesActions.SetMessagesLength)
  setLengths(context: MessagesContext, action: ChatMessagesActions.SetMessagesLength) {
    return this.writing.setLengths(context, action);
  }

  @Action(ChatMessagesActions.ResetMessageLength)
  resetLength(context: MessagesContext, action: ChatMessagesActions.ResetMessageLength) {
    return this.writing.resetLength(context, action);
  }

  @Action(ChatMessagesActions.ChangeTypeOfNotSentMessage)
  changeKind(context: MessagesContext, action: ChatMessagesActions.ChangeTypeOfNotSentMessage) {
    return this.writing.changeKind(context, action);
  }

  @Action(ChatMessagesActions.UpdateCheckInDataOfNotSentMessage)
  readPosition(context: MessagesContext, action: ChatMessagesActions.UpdateCheckInDataOfNotSentMessage) {
    return this.writing.readPosition(context, action);
  }

  @Action(ChatMessagesActions.ToggleValueIsSmsOfNotSentMessage)
  toggleSms(context: MessagesContext, { conversationId }: ChatMessagesActions.ToggleValueIsSmsOfNotSentMessage) {
    return this.writing.toggle(context, conversationId, 'isSms');
  }

  @Action(ChatMessagesActions.ToggleValueIsEmailOfNotSentMessage)
  toggleEmail(context: MessagesContext, { conversationId }: ChatMessagesActions.ToggleValueIsEmailOfNotSentMessage) {
    return this.writing.toggle(context, conversationId, 'isEmail');
  }

  @Action(ChatMessagesActions.AttachFileToNotSentMessage)
  attachFile(context: MessagesContext, action: ChatMessagesActions.AttachFileToNotSentMessage) {
    return this.writing.attach(context, action);
  }

  @Action(ChatFilesActions.UploadedExpectedAttachedFileWasUploadedToDevice)
  attachExpected(context: MessagesContext, action: ChatFilesActions.UploadedExpectedAttachedFileWasUploadedToDevice) {
    return this.writing.addFile(context, action.conversationId, action.file);
  }

  @Action(ChatMessagesActions.RemoveAttachedFileInNotSentMessage)
  removeFile(context: MessagesContext, { file }: ChatMessagesActions.RemoveAttachedFileInNotSentMessage) {
    return this.writing.removeFile(context, file);
  }

  @Action(ChatMessagesActions.AddCodeToNotSentMessage)
  addCode(context: MessagesContext, action: ChatMessagesActions.AddCodeToNotSentMessage) {
    return this.writing.addCode(context, action);
  }

  @Action(ChatMessagesActions.RemoveAddedCodeInNotSentMessage)
  removeCode(context: MessagesContext, { code }: ChatMessagesActions.RemoveAddedCodeInNotSentMessage) {
    return this.writing.removeCode(context, code);
  }

  @Action(ChatMessagesActions.AddGiphyToNotSentMessage)
  addGif(context: MessagesContext, { giphy }: ChatMessagesActions.AddGiphyToNotSentMessage) {
    return this.writing.addGif(context, giphy);
  }

  @Action(ChatMessagesActions.ReplyToMessage)
  quote(context: MessagesContext, { message }: ChatMessagesActions.ReplyToMessage) {
    return this.writing.quote(context, message);
  }

  @Action(ChatMessagesActions.RemoveQuotedNotSentMessage)
  removeQuote(context: MessagesContext) {
    return this.writing.removeQuote(context);
  }

  @Action(ChatMessagesActions.DeleteSentMessage)
  removeSent(context: MessagesContext, { uuid }: ChatMessagesActions.DeleteSentMessage) {
    return this.writing.removeSent(context, uuid);
  }

  @Action(ChatMessagesActions.PrepareAndSendMessage)
  prepareAndSend(context: MessagesContext) {
    return this.sending.prepareAndSend(context);
  }

  @Action(ChatMessagesActions.SendVoiceMessage)
  sendVoice(context: MessagesContext, action: ChatMessagesActions.SendVoiceMessage) {
    return this.sending.sendVoice(context, action);
  }

  @Action(ChatFilesActions.ExpectedAttachmentFilesAreConfirmedOnMobileDevice)
  sendConfirmed(context: MessagesContext, action: ChatFilesActions.ExpectedAttachmentFilesAreConfirmedOnMobileDevice) {
    return this.sending.sendWithFiles(context, action.payload);
  }

  @Action(ChatMessagesActions.SendMessage)
  send(context: MessagesContext, { message }: ChatMessagesActions.SendMessage) {
    return this.delivery.send(context, message);
  }

  @Action(ChatMessagesActions.MessageNotSent)
  markAsFailed(context: MessagesContext, action: ChatMessagesActions.MessageNotSent) {
    return this.delivery.markAsFailed(context, action);
  }

  @Action(ChatMessagesActions.TakeBackMessage)
  takeBack(context: MessagesContext, { message }: ChatMessagesActions.TakeBackMessage) {
    return this.returning.takeBack(context, message);
  }

  @Action(ChatMessagesActions.Typing)
  tellTyping(_: MessagesContext, { conversationId }: ChatMessagesActions.Typing) {
    return this.sending.tellTyping(conversationId);
  }

  @Action(ChatMessagesActions.UpdateAttachmentPercents)
  showUpload(context: MessagesContext, action: ChatMessagesActions.UpdateAttachmentPercents) {
    return this.sending.showUpload(context, action);
  }

  @Action(ChatMessagesActions.ChatMessagesReadMessages)
  read(context: MessagesContext, { payload }: ChatMessagesActions.ChatMessagesReadMessages) {
    return this.reading.read(context, payload);
  }

  @Action(ChatMessagesActions.ReadConversation)
  readConversation(_: MessagesContext, { conversationId }: ChatMessagesActions.ReadConversation) {
    return this.reading.readConversation(conversationId);
  }

  @Action(ChatMessagesActions.GoToTheLatestMessageOfConversation)
  goToLatest(context: MessagesContext, { conversationId }: ChatMessagesActions.GoToTheLatestMessageOfConversation) {
    return this.reading.goToLatest(context, conversationId);
  }

  @Action(OpenConversation)
  dropFormerRequests(context: MessagesContext, { cid }: OpenConversation) {
    return this.requests.keepOnly(context, cid);
  }

  @Action(ChatMessagesActions.GetMessagesWithRequiredAction)
  loadRequests(context: MessagesContext, { payload }: ChatMessagesActions.GetMessagesWithRequiredAction) {
    return this.requests.load(context, payload);
  }

  @Action(ChatMessagesActions.UpdateMessagesWithRequiredAction)
  updateRequests(context: MessagesContext, { messages }: ChatMessagesActions.UpdateMessagesWithRequiredAction) {
    return this.requests.update(context, messages);
  }

  @Action(ChatMessagesActions.ConfirmReadMessage)
  confirmReading(_: MessagesContext, { payload }: ChatMessagesActions.ConfirmReadMessage) {
    return this.requests.confirmReading(payload);
  }

  @Action(ChatMessagesActions.CheckinMessage)
  checkIn(context: MessagesContext, action: ChatMessagesActions.CheckinMessage) {
    return this.requests.checkIn(context, action);
  }

  @Action(ChatMessagesActions.OpenConfirmationPanel)
  selectRequest(context: MessagesContext, { payload }: ChatMessagesActions.OpenConfirmationPanel) {
    return this.requests.select(context, payload);
  }

  @Action(CloseSidenav)
  unselectRequest(context: MessagesContext) {
    return this.requests.select(context, null);
  }

  @Action(RemoveReadConfirmationRequest)
  closeResults(context: MessagesContext, { payload }: RemoveReadConfirmationRequest) {
    return this.requests.closeResultsOf(context, payload);
  }

  @Action(ChatMessagesActions.StartEditMessage)
  startEdit(context: MessagesContext, { payload }: ChatMessagesActions.StartEditMessage) {
    return this.operations.startEdit(context, payload);
  }

  @Action(ChatMessagesActions.EditLastSentMessage)
  editLast(context: MessagesContext) {
    return this.operations.editLast(context);
  }

  @Action(ChatMessagesActions.FinishEditMessage)
  finishEdit(context: MessagesContext, { payload }: ChatMessagesActions.FinishEditMessage) {
    return this.operations.finishEdit(context, payload);
  }

  @Action(ChatMessagesActions.SaveEditedMessage)
  saveEdit(context: MessagesContext, { payload }: ChatMessagesActions.SaveEditedMessage) {
    return this.operations.saveEdit(context, payload);
  }

  @Action(ChatMessagesActions.DeleteMessage)
  delete(_: MessagesContext, { messageId }: ChatMessagesActions.DeleteMessage) {
    return this.operations.delete(messageId);
  }

  @Action(ChatMessagesActions.EmailMessage)
  sendByEmail(context: MessagesContext, { payload }: ChatMessagesActions.EmailMessage) {
    return this.operations.sendCopy(context, payload, 'email');
  }

  @Action(ChatMessagesActions.SmsMessage)
  sendBySms(context: MessagesContext, { payload }: ChatMessagesActions.SmsMessage) {
    return this.operations.sendCopy(context, payload, 'sms');
  }

  @Action(ChatMessagesActions.ChatMessagesAddMessageReaction)
  react(context: MessagesContext, action: ChatMessagesActions.ChatMessagesAddMessageReaction) {
    return this.operations.react(context, action);
  }

  @Action(ChatMessagesActions.SaveMessage)
  save(_: MessagesContext, { messageId }: ChatMessagesActions.SaveMessage) {
    return this.saving.save(messageId);
  }

  @Action(ChatMessagesActions.UnsaveMessage)
  unsave(_: MessagesContext, { messageId }: ChatMessagesActions.UnsaveMessage) {
    return this.saving.unsave(messageId);
  }

  @Action(ChatMessagesActions.SetSearchSavedMessages)
  setSavedPaging(context: MessagesContext, { searchModel }: ChatMessagesActions.SetSearchSavedMessages) {
    return this.saving.setPaging(context, searchModel);
  }

  @Action(ChatMessagesActions.LazyLoadSavedMessages)
  loadSavedIfMissing(context: MessagesContext) {
    return this.saving.loadIfMissing(context);
  }

  @Action(ChatMessagesActions.GetSavedMessages)
  loadSaved(context: MessagesContext) {
    return this.saving.load(context);
  }

  @Action(ChatMessagesActions.GetSavedMessagesCount)
  countSaved(context: MessagesContext, { forceUpdate }: ChatMessagesActions.GetSavedMessagesCount) {
    return this.saving.count(context, forceUpdate);
  }

  @Action(ChatMessagesActions.ResetSavedMessages)
  resetSaved(context: MessagesContext) {
    return this.saving.reset(context);
  }
}
