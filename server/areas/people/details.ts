import { announcePerson } from '../../changes';
import { personByEmail, type Person, type PersonDetails } from '../../data/people';
import { filled, optional, read, text } from '../../input';
import { refuse } from '../../refusal';
import type { Service } from '../../service';

const day = (value: unknown): value is string => text(value) && /^(\d{4}-\d\d-\d\d)?$/.test(value);
const note = optional(text);

/** A person as the forms send one. */
export const readPerson = (body: unknown) =>
  read(body, {
    firstName: filled,
    middleName: note,
    lastName: filled,
    email: note,
    mobile: note,
    dateOfBirth: optional(day),
    addressLine1: note,
    addressLine2: note,
    city: note,
    stateProvidence: note,
    zipCode: note,
    country: note,
    photo: note,
  });

export type SentPerson = Partial<ReturnType<typeof readPerson>> & Pick<Person, 'firstName' | 'lastName'>;

/** What was not sent stays. */
export function changePerson(service: Service, person: Person, sent: Partial<SentPerson>) {
  if (sent.email !== undefined) {
    const email = sent.email?.trim().toLowerCase() ?? '';
    if (!email && person.hasAccount) refuse(400, 'An account needs an email.');
    if ((personByEmail(service.world, email) ?? person) !== person) {
      refuse(400, 'Another account already uses this email.');
    }
    person.email = email;
  }
  person.firstName = sent.firstName?.trim() ?? person.firstName;
  person.lastName = sent.lastName?.trim() ?? person.lastName;
  if (sent.mobile !== undefined) person.phoneNumber = sent.mobile ?? '';
  if (sent.photo !== undefined) person.photo = sent.photo || null;
  for (const name of Object.keys(person.details) as (keyof PersonDetails)[]) {
    if (sent[name] !== undefined) person.details[name] = sent[name] || null;
  }
  announcePerson(service, person);
}
