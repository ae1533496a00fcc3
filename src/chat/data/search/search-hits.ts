import { copyMessage } from '../rules/copy-message';
import { SearchText } from './search-text';
import type { ChatMessage } from '~/core/models/chat-message';
import { MessageSearchResult } from '~/core/models/message-search-result';

/** Answers as the server does: one entry for each message that holds the text. */
export function searchAmong(messages: ChatMessage[], search: string) {
  const text = new SearchText(search);
  return messages.flatMap(message => {
    const { indexNumber: messageIndex, uuid } = message;
    const count = messageIndex ? text.countIn(message) : 0;
    return count ? [new MessageSearchResult({ messageIndex, uuid, count })] : [];
  });
}

/** One entry for each occurrence, the newest first; `count` becomes its number within the message. */
export function toHits(answer: MessageSearchResult[]) {
  return answer
    .toSorted((a, b) => b.messageIndex - a.messageIndex)
    .flatMap(found =>
      Array.from(
        { length: found.count },
        (_, place) => new MessageSearchResult({ ...found, count: found.count - place }),
      ),
    );
}

/** Marks the hits that a changed message no longer holds. */
export function afterChange(hits: MessageSearchResult[], message: ChatMessage, search: string) {
  const left = new SearchText(search).countIn(message);
  const isGone = ({ messageIndex, count }: MessageSearchResult) => messageIndex === message.indexNumber && count > left;
  if (!hits.some(isGone)) return hits;
  return hits.map(hit => (isGone(hit) ? new MessageSearchResult({ ...hit, isDeleted: true }) : hit));
}

/**
 * Colours lists of messages for one text. It remembers each message, so a new one costs no more than itself,
 * and each body, so a message that has only been read or reacted to is not searched again.
 */
export function colouringFor(search: string) {
  const text = new SearchText(search);
  const known = new WeakMap<ChatMessage, ChatMessage>();
  const bodies = new Map<string, string | undefined>();
  const colour = (message: ChatMessage) => {
    const { body } = message;
    if (!body) return text.colour(message);
    const bodyColored = bodies.get(body);
    if (bodyColored) return bodyColored === body ? message : copyMessage(message, { bodyColored });
    const coloured = text.colour(message);
    bodies.set(body, coloured === message ? body : coloured.bodyColored);
    return coloured;
  };
  return (messages: ChatMessage[], current?: MessageSearchResult) =>
    messages.map(message => {
      if (current && message.indexNumber === current.messageIndex) return text.colour(message, current.count);
      const coloured = known.get(message) ?? colour(message);
      known.set(message, coloured);
      return coloured;
    });
}
