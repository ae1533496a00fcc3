import type { ReadMessageContacts } from '../../../src/core/models/read-message-contacts';
import { toConversation } from '../../data/chat/conversations';
import { readersOf } from '../../data/chat/messages';
import { idIn, numberIn } from '../../input';
import type { Area } from '../../service';
import type { Wire } from '../../wire';
import { conversationFor, messageFor } from './access';
import { markRead } from './changes';

export const reading: Area = (api, service) => {
  const { world } = service;

  api.post('/Message/ReadMessages', ({ person, query, body }) => {
    markRead(service, conversationFor(world, person, idIn(query, 'conversationId')), person.id, numberIn(body));
  });

  api.get('/Chat/ReadConversation', ({ person, query }) => {
    const conversation = conversationFor(world, person, idIn(query));
    markRead(service, conversation, person.id, Infinity);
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
