import { findContact } from '~/chat/data/rules/known-contacts';
import type { ChatMessage } from '~/core/models/chat-message';
import type { Contact } from '~/core/models/contact';

export const namedAtMost = 4;

const messageDataSeparator = '&nbsp;';

/** Whom a notice says to have been added or removed. */
export function changedPersonIds({ body }: ChatMessage) {
  return (body ?? '')
    .split(messageDataSeparator)
    .filter(Boolean)
    .map(id => parseInt(id, 10));
}

/** The first few by name. The list ends in a comma when there are more. */
export function namesOf(ids: readonly number[], contacts: readonly Contact[], deletedUser: string) {
  const names = ids.slice(0, namedAtMost).map(id => {
    const person = findContact(contacts, id);
    return person ? `${person.firstName} ${person.lastName}` : deletedUser;
  });
  return names.join(', ') + (ids.length > namedAtMost ? ', ' : '');
}
