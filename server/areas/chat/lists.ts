import { chatGroupsOf, conversationsOf, isOfWall, toConversation, unreadMessages } from '../../data/chat/conversations';
import { toContact } from '../../data/people';
import { contactIdsOf, personById } from '../../data/world';
import { list, read, whole } from '../../input';
import type { Area } from '../../service';

export const lists: Area = (api, { world }) => {
  const listedFor = (personId: number) => conversationsOf(world, personId).filter(other => !isOfWall(other));

  api.get('/Chat/GetUnreadCount', ({ person }) => ({
    count: listedFor(person.id).reduce((sum, conversation) => sum + unreadMessages(conversation, person.id).length, 0),
  }));

  api.get('/Chat/GetContacts', ({ person }) =>
    contactIdsOf(world, person.id).map(id => toContact(world, personById(world, id)!)),
  );

  api.get('/Chat/GetAllGroups', ({ person }) => chatGroupsOf(world, person.id));

  api.get('/Chat/GetChatConversations', ({ person }) =>
    listedFor(person.id).map(conversation => toConversation(conversation, person.id)),
  );

  api.post('/Chat/GetDashboardConversations', ({ person, body }) => {
    const { conversationIds } = read(body, { conversationIds: list(whole) });
    return conversationsOf(world, person.id)
      .filter(conversation => isOfWall(conversation) && conversationIds.includes(conversation.id))
      .map(conversation => toConversation(conversation, person.id));
  });
};
