import { ChatMessage } from '~/core/models/chat-message';

/** A changed copy whose markup is not read again. */
export function copyMessage(message: ChatMessage, changes?: Partial<ChatMessage>) {
  return Object.assign(new ChatMessage({ constructed: true }), message, changes, { constructed: true });
}
