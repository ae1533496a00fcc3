import { type ValidatorFn, Validators } from '@angular/forms';
import { PersonEditModel } from './person-edit-model';
import { InitialsHelper } from '~/core/helpers/initials.helper';
import { parseHtml } from '~/core/helpers/parse-html';
import { PersonNameHelper } from '~/core/helpers/person-name.helper';
import { PersonDetails } from '~/core/models/person-details';
import { FormValidators } from '~/shared/validators/form-validators';

const nameRules = [Validators.required, FormValidators.noWhitespaceValidator];
const longestMobile = 18;

/** What the card may change: each field has a control with these rules, and is sent as it stands there. */
export const editableFields = {
  firstName: nameRules,
  lastName: nameRules,
  photo: [],
  mobile: [Validators.maxLength(longestMobile), FormValidators.patternMobile()],
  notes: [],
} satisfies Partial<Record<keyof PersonEditModel, ValidatorFn[]>>;

type Notes = string | null | undefined;
type Edits = Record<keyof typeof editableFields, string | null>;

/** What the card's form holds. */
export interface PersonValues extends Edits {
  userId: number | null;
  email: string | null;
}

export function withInitials(person: Partial<PersonDetails>) {
  return new PersonDetails({ ...person, initials: InitialsHelper.getLetters(PersonNameHelper.getFullname(person)) });
}

export function valuesOf(person: PersonDetails): PersonValues {
  const { id: userId, email = null, notes } = person;
  return { ...pickEdits(person), notes: notes ?? '', userId, email };
}

export function editOf(person: PersonDetails, values: Partial<PersonValues> | null | undefined) {
  const { id, middleName } = person;
  return new PersonEditModel({ id, middleName, ...(pickEdits({ ...person, ...values }) as Partial<PersonEditModel>) });
}

/** Whether the card holds a change that isn't stored. */
export function isEdited(person: PersonDetails, values: Partial<PersonValues> | null | undefined) {
  const { notes: storedNotes, ...stored } = pickEdits(person);
  const { notes, ...typed } = pickEdits({ ...person, ...values });
  return !areSameNotes(storedNotes, notes) || JSON.stringify(stored) !== JSON.stringify(typed);
}

/** An emptied editor leaves an empty paragraph, which says no more than no notes at all. */
export function areSameNotes(some: Notes, others: Notes) {
  const written = (notes: Notes) => (!notes || notes === '<p></p>' ? '' : notes);
  return written(some) === written(others);
}

const blocks = 'li, :scope > :not(ul, ol)';

/** What others have stored since `before` stays, and what was written here meanwhile comes after it. */
export function joinNotes<Written extends Notes>(notes: Written, before: Notes, stored: Notes): Written | string {
  const [typed, former, latest] = [notes, before, stored].map(text => parseHtml(text));
  if (former.innerHTML === latest.innerHTML) return notes;
  const blocksOf = (text: Element) => Array.from(text.querySelectorAll(blocks));
  const known = new Set([former, latest].flatMap(blocksOf).map(block => block.outerHTML));
  for (const block of blocksOf(typed)) if (known.has(block.outerHTML)) block.remove();
  for (const list of typed.querySelectorAll('ul, ol')) if (!list.childElementCount) list.remove();
  return latest.innerHTML + typed.innerHTML;
}

function pickEdits(source: { [Field in keyof Edits]?: string | null }) {
  const fields = Object.keys(editableFields) as (keyof Edits)[];
  return Object.fromEntries(fields.map(field => [field, source[field] ?? null])) as Edits;
}
