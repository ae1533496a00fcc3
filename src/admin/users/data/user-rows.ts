import { PersonProgramStatus } from '~/core/enums/people';
import { isFound } from '~/core/helpers/name-search';
import type { DatatableFilterValue } from '~/core/models/datatable-filter-value';
import { PersonListEntry } from '~/shared/people/person-list-entry';

export function searchUsers(users: PersonListEntry[], text: string | null) {
  return text ? users.filter(user => isFound(text, fullName(user), user.email)) : users;
}

export function fullName({ firstName, lastName }: Pick<PersonListEntry, 'firstName' | 'lastName'>) {
  return `${firstName ?? ''} ${lastName ?? ''}`;
}

export function canBeInvited({ email, personProgramStatus }: PersonListEntry) {
  return !!email && personProgramStatus !== PersonProgramStatus.Active;
}

/** A filter may have taken new people out of the list: those may well have an address. */
export function mayHaveEmail(ids: number[], users: PersonListEntry[]) {
  const withoutEmail = new Set(users.filter(({ email }) => !email).map(({ id }) => id));
  return ids.some(id => !withoutEmail.has(id));
}

/** The hub doesn't say who had people created; addresses that weren't typed here show that it was somebody else. */
export function hasOnlyOtherEmails(ids: number[], users: PersonListEntry[], typedEmails: string[]) {
  const plain = (email: string) => email.trim().toLowerCase();
  const typed = typedEmails.map(plain);
  const emails = users.flatMap(({ id, email }) => (email && ids.includes(id) ? [plain(email)] : []));
  return emails.length > 0 && !emails.some(email => typed.includes(email));
}

/** Somebody whom the server is still adding to the team. */
export function processingUser(fields: Pick<PersonListEntry, 'id' | 'email' | 'firstName' | 'lastName' | 'roleId'>) {
  return new PersonListEntry({ ...fields, personProgramStatus: PersonProgramStatus.Processing });
}

export function changeUser(id: number, fields: Partial<PersonListEntry>) {
  return (users: readonly PersonListEntry[]) =>
    users.map(user => (user.id === id ? new PersonListEntry({ ...user, ...fields }) : user));
}

export function isSameFilter(first: DatatableFilterValue, second: DatatableFilterValue) {
  const isSame = <Item>(a: Item[], b: Item[]) => a.length === b.length && a.every(item => b.includes(item));
  return isSame(first.items, second.items) && isSame(first.defaultItems, second.defaultItems);
}
