import type { ReadMessageContacts } from '../../../src/core/models/read-message-contacts';
import { toConversation, unreadMessages, type Conversation } from '../../data/chat/conversations';
import { readersOf } from '../../data/chat/messages';
import { now } from '../../data/time';
import { idIn, numberIn } from '../../input';
import type { Area } from '../../service';
import type { Wire } from '../../wire';
import { conversationFor, messageFor } from './access';

export const reading: Area = (api, { world, hub }) => {
  /** A mark never moves back. Its answer comes all the same: the client has lowered its count by a guess. */
  function markRead(conversation: Conversation, personId: number, indexNumber: number) {
    const { id, messages, readUpTo } = conversation;
    const seen = unreadMessages(conversation, personId).filter(message => message.indexNumber <= indexNumber);
    readUpTo[personId] = Math.max(readUpTo[personId] ?? 0, Math.min(indexNumber, messages.length));
    conversation.updateTime = now();

    hub.send([personId], 'MessagesRead', [id, readUpTo[personId]]);
    hub.send([personId], 'ReadChat', [id, unreadMessages(conversation, personId).length]);
    hub.send([personId], 'UpdateChatUnreadCount');
    const senderIds = conversation.personIds.filter(id => seen.some(({ senderId }) => senderId === id));
    hub.sendEach(senderIds, 'AddReadStatus', id => seen.filter(({ senderId }) => senderId === id).map(({ id }) => id));
  }

  api.post('/Message/ReadMessages', ({ person, query, body }) => {
    markRead(conversationFor(world, person, idIn(query, 'conversationId')), person.id, numberIn(body));
  });

  api.get('/Chat/ReadConversation', ({ person, query }) => {
    const conversation = conversationFor(world, person, idIn(query));
    markRead(conversation, person.id, Infinity);
    return toConversation(conversation, person.id);
  });

  api.get('/Chat/GetReadMesssageContacts/:id', ({ person, params }): Wire<ReadMessageContacts> => {
    const { conversation, message } = messageFor(world, person, idIn(params));
    return {
      readMessagePersonIds: readersOf(conversation, message).filter(id => id !== person.id),
      personsCanReadMessageCount: conversation.personIds.length,
    };
  });
};
