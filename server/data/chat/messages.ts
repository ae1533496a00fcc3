import {
  LastMessageType,
  MessageType,
  type MessageReactionKind,
  type SharedLocationResponse,
} from '../../../src/core/enums/chat';
import type { ChatMessage } from '../../../src/core/models/chat-message';
import type { MessageReaction } from '../../../src/core/models/message-reaction';
import type { Wire } from '../../wire';
import { now } from '../time';
import { toAttachment, type Attachment } from './attachments';
import type { Conversation } from './conversations';
import { plainTextOf } from './message-text';

export interface Message {
  id: number;
  uuid: string;
  conversationId: number;
  indexNumber: number;
  senderId: number;
  messageType: MessageType;
  /** Text, line breaks and mentions. */
  body: string | null;
  /** The two halves of `processedBody`, each in its markup. */
  links?: string;
  codes?: string;
  giphy?: string | null;
  quotedMessage?: string | null;
  checkInData?: string | null;
  specialText?: string | null;
  attachments: Attachment[];
  reactions: Reaction[];
  /** Who is asked to confirm reading. */
  askedIds: number[];
  /** Who has answered the request; one for a position has two answers. */
  answers: Record<number, SharedLocationResponse>;
  /** When people saved it, in milliseconds. */
  savedAt: Record<number, number>;
  isEdit?: boolean;
  isDeleted?: boolean;
  isEmail?: boolean;
  isSms?: boolean;
  createTime: number;
  /** Absent while it is as it was sent. */
  changeTime?: number;
}

export interface Reaction {
  id: number;
  personId: number;
  react: MessageReactionKind;
  updateTime: number;
}

export type NewMessage = Partial<Message> & Pick<Message, 'senderId'>;

/** A message's id tells where it stands: 500003 is the third of conversation 5. */
const idsInConversation = 100_000;

export const placeOf = (messageId: number) => ({
  conversationId: Math.floor(messageId / idsInConversation),
  indexNumber: messageId % idsInConversation,
});

/** Of the messages that no client has named. */
export const uuidOf = (conversationId: number, indexNumber: number) =>
  `00000000-0000-4000-9000-${String(conversationId * idsInConversation + indexNumber).padStart(12, '0')}`;

export function addMessage(conversation: Conversation, details: NewMessage) {
  const { id: conversationId, messages, readUpTo } = conversation;
  const indexNumber = messages.length + 1;
  const message: Message = {
    id: conversationId * idsInConversation + indexNumber,
    uuid: uuidOf(conversationId, indexNumber),
    conversationId,
    indexNumber,
    messageType: MessageType.Conversation,
    body: null,
    attachments: [],
    reactions: [],
    askedIds: [],
    answers: {},
    savedAt: {},
    createTime: now(),
    ...details,
  };
  if ((readUpTo[message.senderId] ?? 0) === messages.length) readUpTo[message.senderId] = indexNumber;
  messages.push(message);
  return message;
}

let lastReactionId = 0;

export function addReaction(message: Message, personId: number, react: MessageReactionKind, updateTime = now()) {
  const reaction = { id: ++lastReactionId, personId, react, updateTime };
  message.reactions.push(reaction);
  return reaction;
}

/** What makes a plain message of a request or a position. */
export const withoutRequest = (): Partial<Message> => ({
  messageType: MessageType.Conversation,
  checkInData: null,
  specialText: null,
  askedIds: [],
  answers: {},
});

/** Only its place in the history stays. */
export const erased = (): Partial<Message> => ({
  ...withoutRequest(),
  body: '',
  links: '',
  codes: '',
  giphy: null,
  quotedMessage: null,
  attachments: [],
  reactions: [],
  savedAt: {},
  isDeleted: true,
});

export const isUnread = ({ readUpTo }: Conversation, message: Message, personId: number) =>
  message.indexNumber > (readUpTo[personId] ?? 0) && message.senderId !== personId && !message.isDeleted;

export const readersOf = ({ personIds, readUpTo }: Conversation, { indexNumber, senderId }: Message) =>
  personIds.filter(id => id !== senderId && readUpTo[id] >= indexNumber);

export const waitsFor = ({ messageType, senderId, answers }: Message, personId: number) =>
  [MessageType.Acknowledge, MessageType.Checkin].includes(messageType) && senderId !== personId && !answers[personId];

export const processedBodyOf = ({ links = '', codes = '' }: Message) => links + codes;

export function toMessage(conversation: Conversation, message: Message, personId: number): Wire<ChatMessage> {
  const { answers, savedAt, messageType } = message;
  return {
    id: message.id,
    uuid: message.uuid,
    conversationId: message.conversationId,
    indexNumber: message.indexNumber,
    senderId: message.senderId,
    messageType,
    body: message.body,
    bodyText: plainTextOf(message.body),
    processedBody: processedBodyOf(message),
    giphy: message.giphy ?? null,
    quotedMessage: message.quotedMessage ?? null,
    checkInData: message.checkInData ?? null,
    specialText: message.specialText ?? null,
    attachments: message.attachments.map(attachment => toAttachment(message, attachment)),
    reactions: message.reactions.map(reaction => toReaction(message, reaction)),
    personIds: message.askedIds,
    passedPersonIds: Object.keys(answers).map(Number),
    isConfirmed: personId in answers,
    sharedLocationResponse: messageType === MessageType.Checkin ? answers[personId] : undefined,
    isUnread: isUnread(conversation, message, personId),
    isMessageRead: readersOf(conversation, message).length > 0,
    isSaved: personId in savedAt,
    saveTime: personId in savedAt ? Math.floor(savedAt[personId] / 1000) : undefined,
    isEdit: !!message.isEdit,
    isDeleted: !!message.isDeleted,
    isEmail: !!message.isEmail,
    isSms: !!message.isSms,
    createTime: message.createTime,
    updateTime: message.changeTime ?? message.createTime,
  };
}

export const toReaction = (message: Message, { id, personId, react, updateTime }: Reaction): Wire<MessageReaction> => ({
  id,
  messageId: message.id,
  personId,
  react,
  updateTime,
});

const lastTypes: Partial<Record<MessageType, LastMessageType>> = {
  [MessageType.Checkin]: LastMessageType.LocationRequest,
  [MessageType.VideoCallDuration]: LastMessageType.VideoCall,
  [MessageType.VideoCallNoAnswer]: LastMessageType.VideoNoAnswer,
  [MessageType.VideoCallDeclined]: LastMessageType.VideoDeclined,
  [MessageType.VideoCallStarted]: LastMessageType.VideoCallStarted,
  [MessageType.SystemAddPerson]: LastMessageType.SystemAddPerson,
  [MessageType.SystemRemovePerson]: LastMessageType.SystemRemovePerson,
  [MessageType.SystemPersonLeave]: LastMessageType.SystemPersonLeave,
};

export function lastTypeOf({ messageType, isDeleted, giphy, body, specialText }: Message) {
  if (isDeleted) return LastMessageType.Deleted;
  if (giphy && !body) return LastMessageType.Giphy;
  if (messageType === MessageType.CheckinResult && !specialText) return LastMessageType.LocationResponseDenied;
  return lastTypes[messageType] ?? (body || specialText ? LastMessageType.Text : LastMessageType.Attachment);
}

export function lastTextOf({ messageType, body, specialText }: Message) {
  const members = body?.includes('&nbsp;') ? 'members' : 'a member';
  if (messageType === MessageType.SystemAddPerson) return `Added ${members}`;
  if (messageType === MessageType.SystemRemovePerson) return `Removed ${members}`;
  if (messageType === MessageType.SystemPersonLeave) return 'Left the conversation';
  return plainTextOf(body) || specialText?.replaceAll('<', '&lt;');
}
