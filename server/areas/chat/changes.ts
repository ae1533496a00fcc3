import { chatGroupsOf, toConversation, unreadMessages, type Conversation } from '../../data/chat/conversations';
import { previewsOfLinks } from '../../data/chat/message-text';
import { addMessage, processedBodyOf, toMessage, type Message, type NewMessage } from '../../data/chat/messages';
import { now } from '../../data/time';
import type { Service } from '../../service';

// Changes of the chat that several calls make, each with the events that tell them.

/** Tells that the conversation has changed: all its members, or those for whom it has. */
export function announce({ hub }: Service, conversation: Conversation, personIds = conversation.personIds) {
  conversation.updateTime = now();
  hub.sendEach(personIds, 'UpdateConversation', id => toConversation(conversation, id));
}

/** Whoever has the conversation hidden gets it back first: a client takes no message of one that it doesn't know. */
export function postMessage(service: Service, conversation: Conversation, details: NewMessage) {
  const { hub } = service;
  const { personIds, hiddenBy } = conversation;
  const returning = [...hiddenBy];
  hiddenBy.clear();
  announce(service, conversation, returning);

  const message = addMessage(conversation, details);
  hub.sendEach(personIds, 'AddMessage', id => toMessage(conversation, message, id));
  announce(service, conversation);
  hub.send(personIds, 'UpdateChatUnreadCount');
  previewLinks(service, conversation, message);
  return message;
}

/** The next synchronization names the message, for those whom the hub didn't reach. */
export function markChanged(message: Message) {
  message.changeTime = now();
}

/** A mark never moves back. Its answer comes all the same: the client has lowered its count by a guess. */
export function markRead({ hub }: Service, conversation: Conversation, personId: number, indexNumber: number) {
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

export function changeMessage(service: Service, conversation: Conversation, message: Message, to: Partial<Message>) {
  markChanged(Object.assign(message, to));
  service.hub.sendEach(conversation.personIds, 'UpdateMessage', id => toMessage(conversation, message, id));
  if (message === conversation.messages.at(-1) || message.isDeleted) announce(service, conversation);
}

export function previewLinks({ hub }: Service, { personIds }: Conversation, message: Message) {
  message.links = previewsOfLinks(message.body);
  if (!message.links) return;
  markChanged(message);
  hub.send(personIds, 'ProcessedExternalLinks', [message.id, processedBodyOf(message)]);
}

/** They see all that was said before, and none of it as unread. */
export function admit(service: Service, conversation: Conversation, personIds: number[]) {
  conversation.personIds = [...conversation.personIds, ...personIds];
  for (const id of personIds) {
    conversation.readUpTo[id] = conversation.messages.length;
    delete conversation.lostAt[id];
  }
  announce(service, conversation, personIds);
}

/** Whoever has come into a group joins its conversations, unless they have left them before. */
export function followGroups(service: Service, personId: number) {
  const groups = chatGroupsOf(service.world, personId).filter(({ personIds }) => personIds.includes(personId));
  for (const conversation of service.world.conversations) {
    const { personIds, groupIds, lostAt } = conversation;
    if (personIds.includes(personId) || personId in lostAt || !groups.some(({ id }) => groupIds.includes(id))) continue;
    admit(service, conversation, [personId]);
    announce(service, conversation);
  }
}

/** Nothing of theirs stays in it but their messages. */
export function dismiss({ hub }: Service, conversation: Conversation, personIds: number[]) {
  const { id: conversationId, messages, pinnedBy, mutedBy, hiddenBy, lostAt } = conversation;
  conversation.personIds = conversation.personIds.filter(id => !personIds.includes(id));
  hub.send(personIds, 'DeleteConversation', conversationId);
  hub.send(personIds, 'UpdateChatUnreadCount');
  for (const id of personIds) {
    lostAt[id] = now();
    for (const marks of [pinnedBy, mutedBy, hiddenBy]) marks.delete(id);
    const saved = messages.filter(({ savedAt }) => id in savedAt);
    for (const { savedAt } of saved) delete savedAt[id];
    if (saved.length) hub.send([id], 'MessagesUnsaved', conversationId);
  }
}
