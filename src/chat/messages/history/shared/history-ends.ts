import { firstIndex, lastIndex } from '~/chat/data/messages/message-runs';
import type { ChatMessage } from '~/core/models/chat-message';
import type { Conversation } from '~/core/models/conversation';

type Newest = Pick<Conversation, 'lastIndexNumber'>;

/** The index number before which an older page is to be had; nothing at the start of the conversation. */
export function olderPageFrom(messages: ChatMessage[]) {
  const index = firstIndex(messages);
  const isAtStart = index <= 1 || messages.find(({ indexNumber }) => indexNumber)?.isFirstMessageOfConversation;
  return isAtStart ? undefined : index;
}

/** The index number after which a newer page is to be had; nothing at the end of the conversation. */
export function newerPageFrom(conversation: Newest, messages: ChatMessage[]) {
  const index = lastIndex(messages);
  return index && !holdsLastMessage(conversation, messages) ? index : undefined;
}

/** Also true of a conversation without any. */
export function holdsLastMessage({ lastIndexNumber }: Newest, messages: ChatMessage[]) {
  return lastIndex(messages) >= (lastIndexNumber ?? 0);
}
