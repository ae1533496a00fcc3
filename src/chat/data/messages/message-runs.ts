import { copyMessage } from '../rules/copy-message';
import { MessageHelper } from '../rules/message.helper';
import { changed } from './held-messages';
import type { ChatMessage } from '~/core/models/chat-message';

/** The messages between these two index numbers are missing. */
export interface Hole {
  from: number;
  to: number;
}

/** Echoes have no index number and don't count; 0 for a list without others. */
export function firstIndex(messages: ChatMessage[]) {
  return messages.find(({ indexNumber }) => indexNumber)?.indexNumber ?? 0;
}

export function lastIndex(messages: ChatMessage[]) {
  return MessageHelper.getLastMessageIndexNumber(messages);
}

/** From one index number to another, with the echoes that stand among those messages or next to them. */
export function runOf(messages: ChatMessage[], from: number, to: number) {
  let start = 0;
  let end = 0;
  for (; end < messages.length; end++) {
    const { indexNumber } = messages[end];
    if (indexNumber && indexNumber > to) break;
    if (indexNumber && indexNumber < from) start = end + 1;
  }
  return messages.slice(start, end);
}

export function holesIn(messages: ChatMessage[]) {
  const holes: Hole[] = [];
  let from = 0;
  for (const { indexNumber: to } of messages) {
    if (!to) continue;
    if (from && to > from + 1) holes.push({ from, to });
    from = to;
  }
  return holes;
}

/** The messages that follow an index number without a hole. */
export function unbrokenAfter(messages: ChatMessage[], index: number) {
  return messages
    .filter(({ indexNumber }) => indexNumber && indexNumber > index)
    .filter(({ indexNumber }, place) => indexNumber === index + 1 + place);
}

export function unbrokenBefore(messages: ChatMessage[], index: number) {
  return messages
    .filter(({ indexNumber }) => indexNumber && indexNumber < index)
    .filter(({ indexNumber }, place, { length }) => indexNumber === index - length + place);
}

/** Whether messages with these index numbers would lie within the list or directly next to it. */
export function touches(messages: ChatMessage[], from: number, to = from) {
  return to >= firstIndex(messages) - 1 && from <= lastIndex(messages) + 1;
}

/** Where the last `count` messages begin. Deleted ones take little room and are not counted; 0 takes all. */
export function startOfLast(messages: ChatMessage[], count: number) {
  return firstIndex(messages.filter(message => !MessageHelper.isDeleted(message)).slice(-count));
}

/** Two pages, of which half a page lies before the first unread message; more when few are unread. */
export function aroundFirstUnread(messages: ChatMessage[], page: number) {
  const first = Math.max(
    messages.findIndex(({ isFirstUnreadMessage }) => isFirstUnreadMessage),
    0,
  );
  const start = Math.max(Math.min(first - page / 2, messages.length - 2 * page), 0);
  return messages.slice(start, start + 2 * page);
}

export function markFirstUnread(messages: ChatMessage[]) {
  const first = messages.find(({ isUnread, indexNumber }) => isUnread && indexNumber);
  return changed(messages, message =>
    !!message.isFirstUnreadMessage === (message === first)
      ? message
      : copyMessage(message, { isFirstUnreadMessage: message === first }),
  );
}

export function markFirstOfConversation(messages: ChatMessage[], index: number) {
  return changed(messages, message =>
    message.indexNumber === index && !message.isFirstMessageOfConversation
      ? copyMessage(message, { isFirstMessageOfConversation: true })
      : message,
  );
}
