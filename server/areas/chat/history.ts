import type { FastifyRequest } from 'fastify';
import { MessageType } from '../../../src/core/enums/chat';
import type { MessageSearchResult } from '../../../src/core/models/message-search-result';
import { isOfWall, unreadMessages, type Conversation } from '../../data/chat/conversations';
import { textsBetweenTags } from '../../data/chat/message-text';
import { toMessage, waitsFor, type Message } from '../../data/chat/messages';
import { idIn, list, optional, read, text, whole } from '../../input';
import type { Area } from '../../service';
import type { Wire } from '../../wire';
import { conversationFor, findMessage } from './access';
import { markRead } from './changes';

/** For a client that has not measured its screen yet. */
const usualPage = 40;

export const history: Area = (api, service) => {
  const { world } = service;

  /** Comments count as read once they were loaded: the wall doesn't tell what has been in view. */
  const addPage = (name: string, choose: (conversation: Conversation, request: FastifyRequest) => Message[]) =>
    api.get(`/Chat/${name}`, request => {
      const { person, query } = request;
      const conversation = conversationFor(world, person, idIn(query, 'chatId'));
      const chosen = choose(conversation, request);
      const page = chosen.map(message => toMessage(conversation, message, person.id));
      if (isOfWall(conversation) && chosen.length) {
        markRead(service, conversation, person.id, chosen.at(-1)!.indexNumber);
      }
      return page;
    });

  addPage('GetLastMessages', (conversation, { person, query }) => {
    const { muid, considerUnread } = read(query, { muid: optional(text), considerUnread: optional(text) });
    const size = pageSizeIn(query);
    const linked = conversation.messages.find(({ uuid }) => uuid === muid);
    const anchor = linked ?? (considerUnread === 'true' ? unreadMessages(conversation, person.id)[0] : undefined);
    const last = conversation.messages.length;
    if (!anchor) return between(conversation, last - size + 1, last);
    const from = Math.min(anchor.indexNumber - Math.ceil(size / 2), last - size + 1);
    return between(conversation, from, anchor.indexNumber + size);
  });

  addPage('GetMessagesBefore', (conversation, { query }) => {
    const index = idIn(query, 'indexNumber');
    return between(conversation, index - pageSizeIn(query), index - 1);
  });

  addPage('GetMessagesAfter', (conversation, { query }) => {
    const index = idIn(query, 'indexNumber');
    return between(conversation, index + 1, index + pageSizeIn(query));
  });

  addPage('GetMessagesForPeriod', (conversation, { query }) =>
    between(conversation, idIn(query, 'fromIndex'), idIn(query, 'toIndex')),
  );

  addPage('GetRequiredActions', ({ messages }, { person }) => messages.filter(message => waitsFor(message, person.id)));

  api.post('/Chat/GetMessagesByIds', ({ person, body }) =>
    read(body, { ids: list(whole) })
      .ids.flatMap(id => findMessage(world, person.id, id) ?? [])
      .map(({ conversation, message }) => toMessage(conversation, message, person.id)),
  );

  api.get('/Chat/Search', ({ person, query }) => {
    const { messages } = conversationFor(world, person, idIn(query, 'chatId'));
    const search = read(query, { search: text }).search.toLowerCase();
    return search ? messages.map(message => toHit(message, search)).filter(({ count }) => count) : [];
  });
};

const pageSizeIn = (query: unknown) => Math.max(0, idIn(query, 'maxVisibleMessages')) || usualPage;

/** Both ends count. */
const between = ({ messages }: Conversation, from: number, to: number) =>
  messages.slice(Math.max(0, from - 1), Math.max(0, to));

function toHit(message: Message, search: string): Wire<MessageSearchResult> {
  const { messageType, body, giphy, specialText, attachments } = message;
  // Notes of calls and of members hold numbers in place of a text.
  const isSaid = messageType < MessageType.VideoCallDuration && !giphy;
  const texts = isSaid ? [...textsBetweenTags(body), specialText ?? '', ...attachments.map(({ title }) => title)] : [];
  const count = texts.reduce((sum, text) => sum + text.toLowerCase().split(search).length - 1, 0);
  return { messageIndex: message.indexNumber, uuid: message.uuid, count };
}
