import type { Contact } from '~/core/models/contact';

export type MemberRow = { key: string; letter: string; member?: undefined } | { key: number; member: Contact };

export function isNameMatched(name: string, term: string) {
  return name.toLowerCase().includes(term.toLowerCase());
}

/** Who is found, each under their first letter; the letters come in the order of the list. */
export function memberRows(members: readonly Contact[], term: string): MemberRow[] {
  const found = members.filter(({ name }) => isNameMatched(name, term));
  return [...new Set(found.map(({ firstLetter }) => firstLetter))].flatMap(letter => [
    { key: letter, letter },
    ...found.filter(({ firstLetter }) => firstLetter === letter).map(member => ({ key: member.id, member })),
  ]);
}
