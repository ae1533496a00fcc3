import type { ConversationMessages } from '../messages/messages-state.model';
import { copyMessage } from './copy-message';
import type { ChatMessage } from '~/core/models/chat-message';
import type { MessageReaction } from '~/core/models/message-reaction';

type Messages = readonly ChatMessage[];
type Held = readonly ConversationMessages[];

export function byCreateTime(a: ChatMessage, b: ChatMessage) {
  return a.createTime - b.createTime;
}

export function byIndexNumber(a: ChatMessage, b: ChatMessage) {
  return (a.indexNumber ?? 0) - (b.indexNumber ?? 0);
}

export function sortMessages(messages?: Messages | null) {
  return messages?.toSorted(byCreateTime) ?? [];
}

export function getMessages(all: Held, conversationId: number | null | undefined) {
  return heldOf(all, conversationId).slice();
}

export function getMessage(all: Held, messageId: number, conversationId: number) {
  return heldOf(all, conversationId).findLast(({ id }) => id === messageId);
}

export function getMessageIds(all: Held) {
  return new Set(all.flatMap(({ messages }) => messages.map(({ id }) => id).filter(Boolean)));
}

export function getFirstUnreadMessage(messages: Messages, conversationId: number) {
  return messages.find(message => message.isFirstUnreadMessage && message.conversationId === conversationId) ?? null;
}

export function getLastMessageIndexNumber(messages: Messages) {
  return messages.findLast(({ indexNumber }) => indexNumber)?.indexNumber ?? 0;
}

export function getNewNotExistingMessages(newMessages: Messages, existing: Messages) {
  const ids = new Set(existing.map(({ id }) => id));
  return newMessages.filter(({ id }) => !ids.has(id));
}

/** Each new message takes the place of its former copy or its echo; the result is in the order of writing. */
export function appendMessages(messages: Messages, newMessages: Messages) {
  const result = [...messages];
  for (const message of newMessages) {
    const { id, indexNumber, uuid } = message;
    let position = id ? result.findLastIndex(held => held.id === id && held.indexNumber === indexNumber) : -1;
    if (position < 0) position = result.findLastIndex(held => !held.id && held.uuid === uuid);
    result[position < 0 ? result.length : position] = message;
  }
  return result.sort(byCreateTime);
}

/** The conversation begins after `initialIndexNumber`. */
export function sortAndCheckOnFirstMessageOfConversation(messages: Messages, initialIndexNumber: number) {
  return messages
    .toSorted(byIndexNumber)
    .map(message =>
      message.indexNumber === initialIndexNumber + 1
        ? copyMessage(message, { isFirstMessageOfConversation: true })
        : message,
    );
}

/** The held lists, with the message at the end of its conversation's. */
export function addOrUpdateMessage(all: Held, message: ChatMessage): ConversationMessages[] {
  const { conversationId } = message;
  const position = all.findIndex(held => held.conversationId === conversationId);
  if (position < 0) return [...all, { conversationId, messages: [message] }];
  return all.with(position, { conversationId, messages: [...all[position].messages, message] });
}

export function addMessageReactions(
  messages: Messages,
  reactions: readonly MessageReaction[],
  messageIds: Iterable<number>,
  replace = false,
) {
  const ids = new Set(messageIds);
  return messages.map(message => {
    if (!ids.has(message.id)) return message;
    const kept = replace ? [] : (message.reactions ?? []);
    const added = reactions.filter(({ id, messageId }) => messageId === message.id && !kept.some(had => had.id === id));
    const isSame = !added.length && kept.length === (message.reactions?.length ?? 0);
    return isSame ? message : copyMessage(message, { reactions: [...added, ...kept] });
  });
}

export function removeMessageReaction(messages: Messages, reactionId: number) {
  return messages.map(message =>
    message.reactions?.some(({ id }) => id === reactionId)
      ? copyMessage(message, { reactions: message.reactions.filter(({ id }) => id !== reactionId) })
      : message,
  );
}

export function addReadStatusMessage(readIds: ReadonlySet<number>, message: ChatMessage) {
  return readIds.has(message.id) && !message.isMessageRead ? copyMessage(message, { isMessageRead: true }) : message;
}

function heldOf(all: Held, conversationId: number | null | undefined) {
  return all.find(held => held.conversationId === conversationId)?.messages ?? [];
}
