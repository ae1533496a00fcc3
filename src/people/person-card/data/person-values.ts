import { type ValidatorFn, Validators } from '@angular/forms';
import { joinParagraphs } from './join-paragraphs';
import { PersonEditModel } from './person-edit-model';
import { HtmlTextHelper } from '~/core/helpers/html-text.helper';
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

export function areSameNotes(some: Notes, others: Notes) {
  return written(some) === written(others);
}

/** What was changed here since `before` joins what others have stored. */
export function joinNotes<Written extends Notes>(notes: Written, before: Notes, stored: Notes): Written | string {
  if (areSameNotes(before, stored)) return notes;
  const [typed, former, latest] = [notes, before, stored].map(paragraphsOf);
  return joinParagraphs(typed, former, latest).join('');
}

function paragraphsOf(notes: Notes) {
  return Array.from(parseHtml(written(notes)).childNodes, node => {
    return node instanceof Element ? node.outerHTML : HtmlTextHelper.escapeText(node.textContent ?? '');
  });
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
