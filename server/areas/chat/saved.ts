import { conversationsOf } from '../../data/chat/conversations';
import { toMessage } from '../../data/chat/messages';
import { idIn, numberIn, optional, read, whole } from '../../input';
import type { Area } from '../../service';
import { messageFor } from './access';
import { markChanged } from './changes';

export const saved: Area = (api, { world, hub }) => {
  const savedBy = (personId: number) =>
    conversationsOf(world, personId)
      .flatMap(conversation =>
        conversation.messages.filter(({ savedAt }) => personId in savedAt).map(message => ({ conversation, message })),
      )
      .sort((a, b) => b.message.savedAt[personId] - a.message.savedAt[personId]);

  api.get('/Chat/GetSavedMessagesCount', ({ person }) => ({ count: savedBy(person.id).length }));

  api.post('/Chat/GetSavedMessages', ({ person, body }) => {
    const { skip, limit } = read(body, { skip: optional(whole), limit: optional(whole) });
    return savedBy(person.id)
      .slice(skip ?? 0)
      .slice(0, limit || 20)
      .map(({ conversation, message }) => toMessage(conversation, message, person.id));
  });

  api.put('/Chat/SaveMessage', ({ person, body }) => {
    const { conversation, message } = messageFor(world, person, numberIn(body));
    if (person.id in message.savedAt) return;
    message.savedAt[person.id] = Date.now();
    markChanged(message);
    hub.send([person.id], 'MessageSaved', toMessage(conversation, message, person.id));
  });

  api.delete('/Chat/UnsaveMessage/:id', ({ person, params }) => {
    const { conversation, message } = messageFor(world, person, idIn(params));
    if (!(person.id in message.savedAt)) return;
    delete message.savedAt[person.id];
    markChanged(message);
    hub.send([person.id], 'MessageUnsaved', [conversation.id, message.id]);
  });
};
