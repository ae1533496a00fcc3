import { MessageCopyStatus, MessageType } from '~/core/enums/chat';
import type { ChatMessage } from '~/core/models/chat-message';

/** Whether the message, or its copy by SMS or email, is still being sent. */
export function isSending({ id, sms, email }: ChatMessage) {
  return !id || sms === MessageCopyStatus.Sending || email === MessageCopyStatus.Sending;
}

export function isDeliveryResult(copy?: MessageCopyStatus) {
  return copy === MessageCopyStatus.Sent || copy === MessageCopyStatus.Error;
}

export function shouldShowFooter(message: ChatMessage) {
  const { messageType, hasAttachments, isLastMessageOfUser, isSendFailed, isEdit, sms, email } = message;
  if (isEdit || isSendFailed || isDeliveryResult(sms) || isDeliveryResult(email)) return true;
  const hasContent = messageType === MessageType.Conversation || hasAttachments;
  return hasContent && (!!isLastMessageOfUser || isSending(message));
}
