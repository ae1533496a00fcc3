import type { StateOperator } from '@ngxs/store';
import { MessageLength } from './message-length';
import type { MessagesStateModel } from './messages-state.model';
import { MessageHelper } from '../rules/message.helper';
import { MessageType } from '~/core/enums/chat';
import { AttachedFile } from '~/core/models/attached-file';
import { ChatMessage } from '~/core/models/chat-message';
import type { QuotedMessage } from '~/core/models/quoted-message';

type Operator = StateOperator<MessagesStateModel>;

const quotedLabels = 3;
const quotedCharacters = 300;

/** What stands in the conversation's composer. A picked GIF is an entry of its own, and takes no part in the writing. */
export function draftOf({ notSent }: Pick<MessagesStateModel, 'notSent'>, conversationId: number) {
  return notSent.find(entry => entry.conversationId === conversationId && !entry.giphyData);
}

export function ensureDraft(conversationId: number): Operator {
  return state =>
    draftOf(state, conversationId)
      ? state
      : { ...state, notSent: [...state.notSent, MessageHelper.createEmptyMessage(conversationId)] };
}

export function changeDraft(conversationId: number, fields: (draft: ChatMessage) => Partial<ChatMessage>): Operator {
  return former => {
    const state = ensureDraft(conversationId)(former);
    const draft = draftOf(state, conversationId)!;
    const changed = new ChatMessage({ ...draft, ...fields(draft), constructed: false });
    return { ...state, notSent: state.notSent.map(entry => (entry === draft ? changed : entry)) };
  };
}

/** The conversation is never left without a draft. */
export function removeEntry({ uuid, conversationId }: ChatMessage): Operator {
  return state => ensureDraft(conversationId)({ ...state, notSent: state.notSent.filter(e => e.uuid !== uuid) });
}

/** Returns a message that could not leave to the composer, in front of what has been written there since. */
export function putBack(unsent: ChatMessage): Operator {
  const { conversationId } = unsent;
  return former => {
    const state = changeDraft(conversationId, draft => joined(unsent, draft))(former);
    const { bodyText } = draftOf(state, conversationId)!;
    const length = MessageHelper.getBodyCharactersCount(bodyText);
    return setLength({ conversationId, length, onlySpaces: MessageHelper.detectOnlySpaces(bodyText) })(state);
  };
}

export function lengthOfDraft({ messagesLength }: MessagesStateModel, conversationId: number) {
  return messagesLength.find(record => record.conversationId === conversationId && !record.messageId);
}

/** The composer and each inline editor have a record of their own. */
export function setLength(counted: Partial<MessageLength>): Operator {
  const record = new MessageLength(counted);
  const isOther = ({ conversationId, messageId }: MessageLength) =>
    conversationId !== record.conversationId || messageId !== record.messageId;
  return state => ({ ...state, messagesLength: [...state.messagesLength.filter(isOther), record] });
}

export function quoteOf(message: ChatMessage): QuotedMessage {
  const labels = MessageHelper.getQuotedAttachments(message);
  return {
    attachments: labels.slice(0, quotedLabels),
    body: (message.body ?? '').trim().slice(0, quotedCharacters),
    conversationId: message.conversationId,
    createTime: message.createTime,
    isManyAttachments: labels.length > quotedLabels,
    messageId: message.id,
    messageUuid: message.uuid,
    senderName: message.sender?.name,
  };
}

function joined(first: ChatMessage, second: ChatMessage): Partial<ChatMessage> {
  const both = [first, second];
  const texts = (field: 'body' | 'bodyText') => both.map(part => part[field]).filter(Boolean);
  const { messageType, checkInData, specialText } = first.messageType === MessageType.Conversation ? second : first;
  const muid = second.uuid;
  return {
    body: texts('body').join('<br>'),
    bodyText: texts('bodyText').join('\n'),
    attachedFiles: both.flatMap(part => part.attachedFiles ?? []).map(file => new AttachedFile({ ...file, muid })),
    codes: both.flatMap(part => part.codes ?? []).map(code => ({ ...code, muid })),
    parsedQuotedMessage: first.parsedQuotedMessage ?? second.parsedQuotedMessage,
    isEmail: first.isEmail || second.isEmail,
    isSms: first.isSms || second.isSms,
    messageType,
    checkInData,
    specialText,
  };
}
