import { Relation } from '~/core/models/relation';

type Contacts = readonly Relation[];

/**
 * Returns the id of the person who is the contact. A relation contains the ids of two people in any order: this
 * person, and the one whose contact it is (`ownerId`).
 */
export function getContactPersonId({ personId, relationId }: Relation, ownerId: number | null | undefined) {
  return personId === ownerId ? relationId : personId;
}

/** Returns a function that replaces the old version of `contact` in a list of contacts. */
export function createContactReplacer(contact: Relation) {
  return (contacts: Contacts) => {
    const replaced = contacts.map(entry => (entry.id === contact.id ? contact : entry));
    // Only one contact can be the guardian, so the flag is removed from all others.
    return contact.isGuardian && replaced.includes(contact) ? createGuardianFlagUpdater(contact)(replaced) : replaced;
  };
}

/** Returns a function that sets or removes the guardian flag of one contact in a list. */
export function createGuardianFlagUpdater({ id, isGuardian }: Relation) {
  // Only one contact can be the guardian, so a new guardian removes the flag from all others.
  const changesOfOthers = isGuardian ? { isGuardian: false } : {};
  return (contacts: Contacts) =>
    contacts.map(contact => {
      const changes = contact.id === id ? { isGuardian: !!isGuardian } : changesOfOthers;
      return new Relation({ ...contact, ...changes });
    });
}

/** Returns the edited contact with the latest guardian flag, which may have changed while the user was editing. */
export function refreshGuardianFlag(edited: Relation, contacts: Contacts) {
  const { isGuardian } = contacts.find(({ id }) => id === edited.id) ?? edited;
  return new Relation({ ...edited, isGuardian });
}

export function removeContact(id: number) {
  return (contacts: Contacts) => contacts.filter(entry => entry.id !== id);
}
