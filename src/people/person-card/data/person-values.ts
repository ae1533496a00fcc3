import { type ValidatorFn, Validators } from '@angular/forms';
import { PersonEditModel } from './person-edit-model';
import { InitialsHelper } from '~/core/helpers/initials.helper';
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

export function areSameNotes(some: Notes, others: Notes) {
  return written(some) === written(others);
}

/** Lays what was written here since `before` over what others have stored meanwhile. */
export function joinNotes<Written extends Notes>(notes: Written, before: Notes, stored: Notes): Written | string {
  const [typed, former, latest] = [notes, before, stored].map(wordsOf);
  const missing = changeBetween(latest, typed);
  if (areSameNotes(before, stored) || missing.start === missing.end) return notes;
  const [own, theirs] = [typed, latest].map(words => changeBetween(former, words));
  // Both have changed the same words.
  if (own.start < theirs.end && theirs.start < own.end) return [...latest, ...typed].join('');
  const shift = own.start < theirs.end ? 0 : latest.length - former.length;
  return [...latest.slice(0, own.start + shift), ...own.added, ...latest.slice(own.end + shift)].join('');
}

/** Whole words and numbers: of two corrections to one date, the letters would make a third. */
function wordsOf(notes: Notes): string[] {
  return written(notes).match(/[\p{L}\p{N}]+|./gsu) ?? [];
}

/** The stretch of `before` that `after` has otherwise. */
function changeBetween(before: string[], after: string[]) {
  let start = 0;
  while (start < before.length && before[start] === after[start]) start++;
  let [end, last] = [before.length, after.length];
  for (; end > start && last > start && before[end - 1] === after[last - 1]; end--) last--;
  return { start, end, added: after.slice(start, last) };
}

/** As the editor will read it: without spaces at a paragraph's ends. An emptied editor leaves an empty paragraph. */
function written(notes: Notes) {
  const text = (notes ?? '').replace(/\s*(<\/?(?:p|li)\b[^>]*>)\s*/g, '$1');
  return text === '<p></p>' ? '' : text;
}

function pickEdits(source: { [Field in keyof Edits]?: string | null }) {
  const fields = Object.keys(editableFields) as (keyof Edits)[];
  return Object.fromEntries(fields.map(field => [field, source[field] ?? null])) as Edits;
}
