import type { PostedMessage } from '../chat-requests';
import type { ChatMessage } from '~/core/models/chat-message';

/** Removes the content of the files, which are uploaded separately, and the sender. */
export function toMessageForServer(message: ChatMessage): PostedMessage {
  const { body = null, processedBody = null, attachments = [] } = message;
  return {
    ...message,
    body,
    processedBody,
    attachments: attachments.map(attachment => ({ ...attachment, content: null })),
    attachedFiles: [],
    sender: null,
  };
}
