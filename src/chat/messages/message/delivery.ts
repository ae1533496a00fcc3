import { MessageCopyStatus, MessageType } from '~/core/enums/chat';
import type { ChatMessage } from '~/core/models/chat-message';

/** The message itself, or a copy of it, is on its way. */
export function isSending({ id, sms, email }: ChatMessage) {
  return !id || sms === MessageCopyStatus.Sending || email === MessageCopyStatus.Sending;
}

export function isSettled(copy?: MessageCopyStatus) {
  return copy === MessageCopyStatus.Sent || copy === MessageCopyStatus.Error;
}

export function hasFooter(message: ChatMessage) {
  const { messageType, hasAttachments, isLastMessageOfUser, isSendFailed, isEdit, sms, email } = message;
  if (isEdit || isSendFailed || isSettled(sms) || isSettled(email)) return true;
  const hasContent = messageType === MessageType.Conversation || hasAttachments;
  return hasContent && (!!isLastMessageOfUser || isSending(message));
}
