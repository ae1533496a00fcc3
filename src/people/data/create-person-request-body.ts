import type { Person } from '~/core/models/person';

/**
 * Returns the request body to save a person. The birthday is sent without a time, so that no time zone changes the day.
 */
export function createPersonRequestBody(person: Person) {
  return { ...person, dateOfBirth: person.dateOfBirth?.format('YYYY-MM-DD') ?? null };
}
