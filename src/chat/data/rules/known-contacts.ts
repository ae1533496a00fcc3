import type { Contact } from '~/core/models/contact';

/** Lists of the store never change, so each is indexed once, however many messages and conversations ask. */
const indexes = new WeakMap<readonly Contact[], Map<number, number>>();

export function findContact(contacts: readonly Contact[], id: number): Contact | undefined {
  const position = positionsIn(contacts).get(id);
  return position === undefined ? undefined : contacts[position];
}

/** In the order of the contacts. */
export function findContacts(contacts: readonly Contact[], ids: readonly number[]) {
  const positions = positionsIn(contacts);
  return [...new Set(ids)]
    .flatMap(id => positions.get(id) ?? [])
    .sort((a, b) => a - b)
    .map(position => contacts[position]);
}

function positionsIn(contacts: readonly Contact[]) {
  let positions = indexes.get(contacts);
  if (!positions) indexes.set(contacts, (positions = new Map(contacts.map(({ id }, position) => [id, position]))));
  return positions;
}
