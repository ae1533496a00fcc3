import { SortHelper } from '~/core/helpers/sort.helper';
import { Contact } from '~/core/models/contact';
import { ContactListItem } from '~/core/models/contact-list-item';

type Persons = readonly (Partial<Contact> | null | undefined)[] | null | undefined;

export class ContactHelper {
  /** Returns the contacts sorted by name, without deleted people. */
  static processContacts(persons: Persons) {
    return ContactHelper.sortContacts(ContactHelper.filterContacts(persons));
  }

  static filterContacts(persons: Persons) {
    return (persons ?? []).filter(ContactHelper.validateContact).map(person => new Contact(person));
  }

  static sortContacts(contacts?: readonly Contact[] | null) {
    return contacts?.toSorted(SortHelper.compareByNameFn) ?? [];
  }

  /** Returns false for a missing or deleted person. */
  static validateContact(person?: Partial<Contact> | null): person is Partial<Contact> {
    return !!person && !person.isPermanentlyDeleted;
  }

  /** Returns the contacts who belong to at least one of the teams, except the user. */
  static getTeamsContacts(contacts: readonly Contact[], teams: readonly { id: number }[], userId: number | null) {
    const teamIds = new Set(teams.map(({ id }) => id));
    return contacts.filter(({ id, programIds }) => id !== userId && programIds?.some(teamId => teamIds.has(teamId)));
  }

  static mapToContacts(contacts: readonly Contact[]) {
    return contacts.map(contact => ContactHelper.mapToContact(contact));
  }

  static mapToContact(contact: Contact): ContactListItem;
  static mapToContact(contact?: Contact | null): ContactListItem | null;
  static mapToContact(contact?: Contact | null) {
    if (!contact) return null;
    const { id, name, firstName, lastName, firstLetter, initials, photo, programIds } = contact;
    return new ContactListItem({
      id,
      uuid: `person-${id}`,
      isGroup: false,
      title: name,
      firstName,
      lastName,
      firstLetter,
      initials,
      photo,
      programIds,
    });
  }
}
