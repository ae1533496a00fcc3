import { MessageType } from '../../src/core/enums/chat';
import { toConversation, unreadCount } from '../data/chat';
import { toContact } from '../data/people';
import { contactIdsOf, groupsOf, personById, teamsOf } from '../data/world';
import { list, read, whole } from '../input';
import type { Area } from '../service';

export const chat: Area = (api, { world, hub }) => {
  const conversationsOf = (personId: number) =>
    world.conversations.filter(({ personIds }) => personIds.includes(personId));

  api.get('/Chat/GetUnreadCount', ({ person }) => ({
    count: conversationsOf(person.id).reduce((sum, conversation) => sum + unreadCount(conversation, person.id), 0),
  }));

  api.get('/Chat/GetContacts', ({ person }) =>
    contactIdsOf(world, person.id).map(id => toContact(world, personById(world, id)!)),
  );

  api.get('/Chat/GetAllGroups', ({ person }) => teamsOf(world, person.id).flatMap(({ id }) => groupsOf(world, id)));

  api.get('/Chat/GetChatConversations', ({ person }) =>
    conversationsOf(person.id).map(conversation => toConversation(conversation, person.id)),
  );

  api.post('/Chat/GetDashboardConversations', ({ person, body }) => {
    const { conversationIds } = read(body, { conversationIds: list(whole) });
    return conversationsOf(person.id)
      .filter(({ id }) => conversationIds.includes(id))
      .map(conversation => toConversation(conversation, person.id));
  });

  api.get('/Call/GetVideoCallDetails', () => ({}));

  hub.on('AddTyping', (personId, _, conversationId) => {
    const conversation = conversationsOf(personId).find(({ id }) => id === conversationId);
    if (!conversation) return;
    const others = conversation.personIds.filter(id => id !== personId);
    hub.send(others, 'AddTyping', [personId, conversation.id]);
  });

  hub.on('SetMessageTypeToConversation', (personId, messageId) => {
    for (const { messages, personIds } of conversationsOf(personId)) {
      const message = messages.find(({ id }) => id === messageId);
      if (!message) continue;
      message.messageType = MessageType.Conversation;
      hub.send(personIds, 'UpdateMessage', message);
    }
  });
};
