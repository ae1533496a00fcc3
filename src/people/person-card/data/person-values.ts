import { PersonEditModel } from './person-edit-model';
import { InitialsHelper } from '~/core/helpers/initials.helper';
import { PersonNameHelper } from '~/core/helpers/person-name.helper';
import { PersonDetails } from '~/core/models/person-details';

/** What the card's form holds. */
export interface PersonValues {
  userId: number | null;
  firstName: string | null;
  lastName: string | null;
  photo: string | null;
  email: string | null;
  mobile: string | null;
  notes: string;
}

export function withInitials(person: Partial<PersonDetails>) {
  return new PersonDetails({ ...person, initials: InitialsHelper.getLetters(PersonNameHelper.getFullname(person)) });
}

export function valuesOf(person: PersonDetails): PersonValues {
  const { id, firstName = null, lastName = null, photo = null, email = null, mobile = null, notes } = person;
  return { userId: id, firstName, lastName, photo, email, mobile, notes: notes ?? '' };
}

export function editOf(person: PersonDetails, values: Partial<PersonValues> | null | undefined) {
  const { id, middleName, firstName, lastName, mobile, notes, photo } = { ...person, ...values } as PersonDetails;
  return new PersonEditModel({ id, firstName, lastName, middleName, mobile, notes, photo });
}

/** An emptied editor leaves an empty paragraph, which says no more than no notes at all. */
export function areSameNotes(some: string | null | undefined, others: string | null | undefined) {
  const written = (notes: typeof some) => (!notes || notes === '<p></p>' ? '' : notes);
  return written(some) === written(others);
}
