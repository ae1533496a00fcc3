import { Relation } from '~/core/models/relation';

type Contacts = readonly Relation[];

/** The side of the pair that is not the owner of the list. */
export function contactIdOf({ personId, relationId }: Relation, ownerId: number | null | undefined) {
  return personId === ownerId ? relationId : personId;
}

/** Puts the contact in the place of its entry. A guardian takes the mark from everybody else. */
export function replaceContact(contact: Relation) {
  return (contacts: Contacts) => {
    const replaced = contacts.map(entry => (entry.id === contact.id ? contact : entry));
    return contact.isGuardian && replaced.includes(contact) ? keepOneGuardian(contact)(replaced) : replaced;
  };
}

/** A new guardian takes the place of the one before. Every entry keeps its own pair. */
export function keepOneGuardian({ id, isGuardian }: Relation) {
  const others = isGuardian ? { isGuardian: false } : {};
  return (contacts: Contacts) =>
    contacts.map(entry => new Relation({ ...entry, ...(entry.id === id ? { isGuardian: !!isGuardian } : others) }));
}

/** The edited contact as it is to be saved: the guardian may have changed since the edit was begun. */
export function withLatestGuardian(edited: Relation, contacts: Contacts) {
  const { isGuardian } = contacts.find(({ id }) => id === edited.id) ?? edited;
  return new Relation({ ...edited, isGuardian });
}

export function removeContact(id: number) {
  return (contacts: Contacts) => contacts.filter(entry => entry.id !== id);
}
