import type { Person } from '~/core/models/person';

/**
 * Returns the request body that saves a person. The birthday is sent as a date without a time, because a timestamp
 * would be on the previous day for users east of Greenwich.
 */
export function createPersonRequestBody(person: Person) {
  return { ...person, dateOfBirth: person.dateOfBirth?.format('YYYY-MM-DD') ?? null };
}
