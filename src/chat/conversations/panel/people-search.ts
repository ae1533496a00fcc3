import { isFound } from '~/core/helpers/name-search';
import type { Contact } from '~/core/models/contact';

export type MemberRow = { key: string; letter: string; member?: undefined } | { key: number; member: Contact };

/** Who is found, each under their first letter; the letters come in the order of the list. */
export function memberRows(members: readonly Contact[], term: string): MemberRow[] {
  const found = members.filter(({ name }) => isFound(term, name));
  return [...new Set(found.map(({ firstLetter }) => firstLetter))].flatMap(letter => [
    { key: letter, letter },
    ...found.filter(({ firstLetter }) => firstLetter === letter).map(member => ({ key: member.id, member })),
  ]);
}
