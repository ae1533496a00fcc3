import type { Person } from '~/core/models/person';

/** A birthday travels as a day: as a moment it would be the day before, east of Greenwich. */
export function toPersonBody(person: Person) {
  return { ...person, dateOfBirth: person.dateOfBirth?.format('YYYY-MM-DD') ?? null };
}
