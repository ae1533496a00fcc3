import { copyMessage } from './copy-message';
import { findContact } from './known-contacts';
import { getAttachments } from './message-attachments';
import type { MessageProcessingContext, MessageProcessingData } from './message-processing-context';
import { MessageCopyStatus, MessageType } from '~/core/enums/chat';
import type { ChatMessage } from '~/core/models/chat-message';
import { Contact } from '~/core/models/contact';

/** Gives each message, once, its sender, its recipients and its local files. */
export function processAdditionalFlagsAndAttachments(
  messages: readonly ChatMessage[],
  { data, sentSmsIds, sentEmailIds }: Pick<MessageProcessingContext, 'data' | 'sentSmsIds' | 'sentEmailIds'>,
) {
  return messages.map(message => {
    if (message.isProcessed) return message.constructed ? message : copyMessage(message);
    return copyMessage(message, {
      ...authorship(message, data),
      personIds: recipients(message, data, message.personIds),
      totalPersonIds: recipients(message, data, message.totalPersonIds),
      attachments: getAttachments(data, message),
      sms: sentSmsIds?.has(message.uuid) ? MessageCopyStatus.Sent : message.sms,
      email: sentEmailIds?.has(message.uuid) ? MessageCopyStatus.Sent : message.email,
      isProcessed: true,
    });
  });
}

/** Completes the requests that wait for an answer; each is shown by itself. */
export function processMessagesWithRequiredActions(
  messages: readonly ChatMessage[] | null | undefined,
  data: MessageProcessingData,
) {
  return (messages ?? []).map(message => {
    if (message.isProcessed) return message;
    const isReadConfirmation = message.messageType === MessageType.Acknowledge;
    const isLocation = message.messageType === MessageType.Checkin;
    return copyMessage(message, {
      ...authorship(message, data),
      personIds: recipients(message, data),
      attachments: getAttachments(data, message, true),
      hasAttachments: message.hasAttachments || !!message.attachments?.length || isReadConfirmation || isLocation,
      isReadConfirmation,
      isLocation,
      isFirstMessageOfUser: true,
      isLastMessageOfUser: true,
      bodyColored: message.body,
      isProcessed: true,
    });
  });
}

/** The message with its sender as the contacts have them now. */
export function getChatMessage(contacts: readonly Contact[], message: ChatMessage, teamIds: readonly number[]) {
  const sender = senderOf(message, contacts, teamIds);
  return sender ? copyMessage(message, { sender }) : message;
}

export function getSenderTeamIds(contact?: Contact | null, teamIds?: readonly number[] | null) {
  return contact?.programIds?.filter(id => teamIds?.includes(id)) ?? [];
}

export function getMessagePersonIds(
  personIds: readonly number[] | null | undefined,
  contacts: readonly Contact[],
  userId: number | null,
) {
  return personIds?.filter(id => id !== userId && findContact(contacts, id)) ?? [];
}

function authorship(message: ChatMessage, { contacts, teamIds, userId }: MessageProcessingData) {
  return { sender: senderOf(message, contacts, teamIds), ownMessage: message.senderId === userId };
}

function senderOf({ senderId }: ChatMessage, contacts: readonly Contact[], teamIds: readonly number[]) {
  const contact = findContact(contacts, senderId);
  return contact ? new Contact({ ...contact, programIds: getSenderTeamIds(contact, teamIds) }) : null;
}

/** A message that names nobody is for the members of its own conversation. */
function recipients(message: ChatMessage, { conversation, contacts, userId }: MessageProcessingData, named?: number[]) {
  const members = conversation?.id === message.conversationId ? conversation?.personIds : [];
  return getMessagePersonIds(named?.length ? named : members, contacts, userId);
}
