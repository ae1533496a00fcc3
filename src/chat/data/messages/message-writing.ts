import { Injectable, inject } from '@angular/core';
import { compose } from '@ngxs/store/operators';
import { HistoryWindow } from './history-window';
import type { MessagesContext } from './messages-state.model';
import { changeDraft, draftOf, ensureDraft, quoteOf, removeEntry, setLength } from './not-sent-entries';
import { RemoveExpectedAttachedFileFromDevice, UploadExpectedAttachedFileToDevice } from '../chat-files.actions';
import * as ChatMessagesActions from '../chat-messages.actions';
import { LocationService } from '../location/location.service';
import { reasonOf } from '../location/position-failures';
import { MessageHelper } from '../rules/message.helper';
import { MessageType } from '~/core/enums/chat';
import { AttachedFile } from '~/core/models/attached-file';
import { ChatMessage } from '~/core/models/chat-message';
import type { CodeSnippet } from '~/core/models/code-snippet';
import type { Gif } from '~/core/models/gif';
import { ShowErrorToastr } from '~/core/toasts/toast-notification.actions';
import { PlatformCapabilities } from '~/native/platform-capabilities';

const kindsWithPosition = [MessageType.ShareLocation, MessageType.CheckinResult];

/** What is being written, one draft for each conversation. */
@Injectable({ providedIn: 'root' })
export class MessageWriting {
  private readonly window = inject(HistoryWindow);
  private readonly location = inject(LocationService);

  init({ setState }: MessagesContext, conversationId: number | null) {
    if (conversationId) setState(ensureDraft(conversationId));
  }

  setText({ setState }: MessagesContext, action: ChatMessagesActions.UpdateBodyOfNotSentMessage) {
    setState(changeDraft(action.conversationId, () => ({ body: action.bodyHTML, bodyText: action.bodyText })));
  }

  setLengths({ setState }: MessagesContext, { payload }: ChatMessagesActions.SetMessagesLength) {
    setState(compose(...payload.map(setLength)));
  }

  resetLength({ setState }: MessagesContext, { conversationId, messageId }: ChatMessagesActions.ResetMessageLength) {
    setState(setLength({ conversationId, messageId }));
  }

  toggle({ setState }: MessagesContext, conversationId: number, copy: 'isEmail' | 'isSms') {
    setState(changeDraft(conversationId, draft => ({ [copy]: !draft[copy] })));
  }

  changeKind(
    context: MessagesContext,
    { conversationId, messageType }: ChatMessagesActions.ChangeTypeOfNotSentMessage,
  ) {
    const isChosenAgain = draftOf(context.getState(), conversationId)?.messageType === messageType;
    const kind = isChosenAgain ? MessageType.Conversation : messageType;
    const fields = { messageType: kind, checkInData: undefined, specialText: undefined };
    context.setState(changeDraft(conversationId, () => fields));
    if (!kindsWithPosition.includes(kind)) return;
    return context.dispatch(new ChatMessagesActions.UpdateCheckInDataOfNotSentMessage(conversationId, kind));
  }

  /** The answer may take a while: it counts only for the draft that asked, and only while that wants a position. */
  async readPosition(
    { getState, setState, dispatch }: MessagesContext,
    { conversationId, messageType }: ChatMessagesActions.UpdateCheckInDataOfNotSentMessage,
  ) {
    const askedBy = draftOf(getState(), conversationId)?.uuid;
    const isWanted = () => {
      const draft = draftOf(getState(), conversationId);
      return draft?.messageType === messageType && draft.uuid === askedBy;
    };
    try {
      const { latitude, longitude, address } = await this.location.getPosition();
      const position = MessageHelper.prepareLocation(latitude, longitude, address);
      if (isWanted()) setState(changeDraft(conversationId, () => position));
    } catch (failure) {
      if (!isWanted()) return;
      dispatch([
        new ShowErrorToastr(`${reasonOf(failure)}. Please turn on location on the your device`),
        new ChatMessagesActions.ChangeTypeOfNotSentMessage(conversationId, messageType),
      ]);
    }
  }

  /** On a phone the file joins the draft once the server has it. */
  attach(context: MessagesContext, { conversationId, file }: ChatMessagesActions.AttachFileToNotSentMessage) {
    return PlatformCapabilities.uploadsThroughPhone
      ? context.dispatch(new UploadExpectedAttachedFileToDevice(file, conversationId))
      : this.addFile(context, conversationId, file);
  }

  addFile({ setState }: MessagesContext, conversationId: number, file: AttachedFile) {
    setState(
      changeDraft(conversationId, ({ attachedFiles = [], uuid }) => ({
        attachedFiles: [...attachedFiles, new AttachedFile({ ...file, muid: uuid })],
      })),
    );
  }

  removeFile(context: MessagesContext, file: AttachedFile) {
    const isOther = ({ uuid }: { uuid: string }) => uuid !== file.uuid;
    this.changeOpenDraft(context, ({ attachedFiles, attachments }) => ({
      attachedFiles: attachedFiles?.filter(isOther),
      attachments: attachments?.filter(isOther),
    }));
    if (!this.window.openId() || !PlatformCapabilities.uploadsThroughPhone) return;
    return context.dispatch(new RemoveExpectedAttachedFileFromDevice(file));
  }

  addCode({ setState }: MessagesContext, { conversationId, code }: ChatMessagesActions.AddCodeToNotSentMessage) {
    setState(
      changeDraft(conversationId, ({ codes = [], uuid }) => {
        const snippet = { ...code, muid: uuid };
        const place = codes.findIndex(({ uid }) => uid && uid === code.uid);
        return { codes: place < 0 ? [...codes, snippet] : codes.with(place, snippet) };
      }),
    );
  }

  removeCode(context: MessagesContext, code: CodeSnippet) {
    this.changeOpenDraft(context, ({ codes }) => ({ codes: codes?.filter(other => other !== code) }));
  }

  /** It stands first, so that the next send takes it and leaves the draft alone. */
  addGif({ getState, patchState }: MessagesContext, giphyData: Gif) {
    const openId = this.window.openId();
    if (!openId) return;
    const entry = new ChatMessage({ ...MessageHelper.createEmptyMessage(openId), giphyData });
    patchState({ notSent: [entry, ...getState().notSent] });
  }

  quote({ setState }: MessagesContext, message: ChatMessage) {
    setState(changeDraft(message.conversationId, () => ({ parsedQuotedMessage: quoteOf(message) })));
  }

  removeQuote(context: MessagesContext) {
    this.changeOpenDraft(context, () => ({ parsedQuotedMessage: null }));
  }

  removeSent({ getState, setState, dispatch }: MessagesContext, uuid: string) {
    const entry = getState().notSent.find(other => other.uuid === uuid);
    if (!entry) return;
    setState(removeEntry(entry));
    return entry.giphy ? undefined : dispatch(new ChatMessagesActions.ResetMessageLength(entry.conversationId));
  }

  private changeOpenDraft({ setState }: MessagesContext, fields: (draft: ChatMessage) => Partial<ChatMessage>) {
    const openId = this.window.openId();
    if (openId) setState(changeDraft(openId, fields));
  }
}
