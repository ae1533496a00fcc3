import { ConversationType, MessageType } from '../../../src/core/enums/chat';
import { toConversation, type Conversation } from '../../data/chat/conversations';
import { listOfPeople } from '../../data/chat/message-text';
import { fullNameOf, type Person } from '../../data/people';
import { idIn, optional, read, record, text, whole } from '../../input';
import { allow } from '../../refusal';
import type { Area } from '../../service';
import { conversationFor } from './access';
import { admit, announce, dismiss, postMessage } from './changes';
import { membersFrom } from './members';

/** What each member decides alone: the call that sets it, and the one that clears it. */
const marks = [
  ['hiddenBy', 'HideChat', 'ShowChat'],
  ['mutedBy', 'MuteChat', 'UnmuteChat'],
  ['pinnedBy', 'PinChat', 'UnpinChat'],
] as const;

export const conversations: Area = (api, service) => {
  const { world } = service;

  const addCommand = (name: string, act: (conversation: Conversation, person: Person) => unknown) =>
    api.get(`/Conversation/${name}`, ({ person, query }) =>
      act(conversationFor(world, person, idIn(query, 'conversationId')), person),
    );

  const note = (conversation: Conversation, person: Person, messageType: MessageType, body: string) =>
    postMessage(service, conversation, { senderId: person.id, messageType, body });

  for (const [mark, set, clear] of marks) {
    addCommand(set, (conversation, { id }) => {
      conversation[mark].add(id);
      announce(service, conversation, [id]);
    });
    addCommand(clear, (conversation, { id }) => {
      conversation[mark].delete(id);
      announce(service, conversation, [id]);
    });
  }

  addCommand('ReloadChat', (conversation, { id }) => {
    announce(service, conversation, [id]);
    return toConversation(conversation, id);
  });

  addCommand('LeaveChat', (conversation, person) => {
    allow(conversation.type !== ConversationType.Private, 'A private conversation can only be hidden.');
    dismiss(service, conversation, [person.id]);
    note(conversation, person, MessageType.SystemPersonLeave, fullNameOf(person));
  });

  api.post('/Conversation/UpdateChatTitle', ({ person, body }) => {
    const { id, title } = read(body, { id: whole, title: optional(text) });
    const conversation = conversationFor(world, person, id);
    conversation.title = title?.trim() || null;
    announce(service, conversation);
  });

  api.post('/Conversation/UpdateChatAssignee', ({ person, body }) => {
    const { id, assignee } = read(body, { id: whole, assignee: record });
    const conversation = conversationFor(world, person, id);
    const { personIds, groupIds } = membersFrom(world, person, assignee, conversation);
    const added = personIds.filter(id => !conversation.personIds.includes(id));
    const removed = conversation.personIds.filter(id => !personIds.includes(id));

    conversation.groupIds = groupIds;
    const isPrivateNoMore = conversation.type === ConversationType.Private && added.length + removed.length > 0;
    if (isPrivateNoMore) conversation.type = ConversationType.Public;
    dismiss(service, conversation, removed);
    admit(service, conversation, added);
    announce(service, conversation);
    if (added.length) note(conversation, person, MessageType.SystemAddPerson, listOfPeople(added));
    if (removed.length) note(conversation, person, MessageType.SystemRemovePerson, listOfPeople(removed));
  });
};
