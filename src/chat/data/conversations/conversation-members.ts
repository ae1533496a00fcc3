import { findContacts } from '../rules/known-contacts';
import { ConversationType } from '~/core/enums/chat';
import { SortHelper } from '~/core/helpers/sort.helper';
import { Assign } from '~/core/models/assign';
import type { Contact } from '~/core/models/contact';
import type { Conversation } from '~/core/models/conversation';
import type { Group } from '~/core/models/group';

/** By name. In a conversation about something of a team, only who still belongs to that team counts. */
export function membersOf(conversation: Conversation | undefined, contacts: Contact[]) {
  if (!conversation) return [];
  const teamId = conversation.type === ConversationType.Feature && conversation.programId;
  return findContacts(contacts, conversation.personIds ?? [])
    .filter(({ programIds }) => !teamId || programIds?.includes(teamId))
    .sort(SortHelper.compareByNameFn);
}

/** The person's groups go too, or they would bring the person back. */
export function assigneeWithout(personId: number, { personIds, groupIds }: Conversation, groups: Group[]) {
  const theirGroupIds = groups.filter(group => group.personIds?.includes(personId)).map(({ id }) => id);
  return new Assign({
    personIds: personIds.filter(id => id !== personId),
    groupIds: groupIds?.filter(id => !theirGroupIds.includes(id)) ?? [],
  });
}
