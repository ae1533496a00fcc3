import { MessageType } from '~/core/enums/chat';
import { MessageTextHelper } from '~/core/helpers/message-text.helper';
import type { ChatMessage } from '~/core/models/chat-message';

const requestTypes = [MessageType.Checkin, MessageType.Acknowledge];

/** Flagged so, or a plain message of which nothing is left to show. */
export function isDeleted(message: ChatMessage) {
  if (message.isDeleted) return true;
  if (message.body) return false;
  const { attachments, codes, externalLinks, externalImages, messageType, giphy } = message;
  return !MessageTextHelper.hasAnyAttachments(attachments, codes, externalLinks, externalImages, messageType, giphy);
}

export function isMessageRequireAction({ ownMessage, isConfirmed, messageType }: ChatMessage) {
  return !ownMessage && !isConfirmed && requestTypes.includes(messageType);
}
