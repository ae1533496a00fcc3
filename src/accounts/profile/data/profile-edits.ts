import dayjs from '~/core/helpers/dayjs';
import type { Person } from '~/core/models/person';

export const editableFields = [
  'firstName',
  'middleName',
  'lastName',
  'email',
  'mobile',
  'dateOfBirth',
  'addressLine1',
  'city',
  'country',
  'stateProvidence',
  'zipCode',
  'photo',
] as const;

export type EditableField = (typeof editableFields)[number];

export type ProfileEdits = { [Field in EditableField]?: Person[Field] | null };

/** The fields in which the edited record differs from the stored one. */
export function editsOf(edited: ProfileEdits, stored: ProfileEdits | null): ProfileEdits {
  const changed = editableFields.filter(field => comparable(edited[field]) !== comparable(stored?.[field]));
  return Object.fromEntries(changed.map(field => [field, edited[field] ?? null]));
}

function comparable(value: unknown) {
  return dayjs.isDayjs(value) ? value.format('YYYY-MM-DD') : value || null;
}
