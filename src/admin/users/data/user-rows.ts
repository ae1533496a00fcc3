import { PersonProgramStatus } from '~/core/enums/people';
import { isFound } from '~/core/helpers/name-search';
import type { DatatableFilterValue } from '~/core/models/datatable-filter-value';
import { PersonListEntry } from '~/shared/people/person-list-entry';

/** As typed, with a `role`, or as the server has them. */
export interface NewPerson {
  firstName?: string;
  lastName?: string;
  email?: string | null;
  role?: number;
  roleId?: number;
}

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

/** Gives a test for whether a new person is one of these. */
export function isAmong(people: readonly NewPerson[]) {
  const keys = new Set(people.map(keyOf));
  return (person: NewPerson) => keys.has(keyOf(person));
}

/** The hub doesn't say who had people created. Whoever a filter keeps out of the list may be one's own. */
export function ownIds(ids: number[], users: readonly PersonListEntry[], typed: readonly NewPerson[]) {
  const isOwn = isAmong(typed);
  const others = new Set(users.filter(user => !isOwn(user)).map(({ id }) => id));
  return ids.filter(id => !others.has(id));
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

/** Those without an email have nothing but their name. With one, another role isn't stored yet: the server may refuse it. */
function keyOf({ firstName, lastName, email, role, roleId }: NewPerson) {
  const parts = email?.trim() ? [email, role ?? roleId] : [firstName, lastName];
  return parts.map(part => `${part}`.trim().toLowerCase()).join('\n');
}
