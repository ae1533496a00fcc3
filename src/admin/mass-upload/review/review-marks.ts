import { FormControl } from '@angular/forms';
import type { PersonGroup, PersonsForm } from './mass-upload-form.service';
import type { NamedEntity } from '~/core/models/named-entity';
import type { PersonListEntry } from '~/shared/people/person-list-entry';

/** The user of the team who has a row's email. */
export interface ExistingUser {
  name?: string;
  email?: string;
  phoneNumber?: string;
  roleName?: string;
}

export type ExistingUsers = Map<string, ExistingUser>;

// Each change of a row has the whole list checked again: rows change silently, and the list is checked once.
const silently = { emitEvent: false, onlySelf: true };

export function usersByEmail(users: PersonListEntry[], roles: NamedEntity[]): ExistingUsers {
  const roleNames = new Map(roles.map(({ id, name }) => [id, name]));
  return new Map(
    users.map(({ firstName: name, email, phoneNumber, roleId }) => [
      email?.toLowerCase() ?? '',
      { name, email, phoneNumber, roleName: roleNames.get(roleId!) },
    ]),
  );
}

/** Gives `existProgram` to the rows whose email is a user's, and takes it from the others. */
export function markExistingUsers(form: PersonsForm, users: ExistingUsers) {
  for (const row of form.controls) {
    const email = emailOf(row).toLowerCase();
    const user = email ? users.get(email) : undefined;
    if (user === row.controls['existProgram']?.value) continue;
    putControl(row, 'existProgram', user && new FormControl(user));
  }
  form.updateValueAndValidity();
}

/** Marks the rows that share an email letter for letter. Ignored rows don't count. */
export function markDuplicates(form: PersonsForm) {
  const counts = new Map<string, number>();
  for (const email of form.controls.map(emailOf)) counts.set(email, (counts.get(email) ?? 0) + 1);
  for (const row of form.controls) {
    const email = emailOf(row);
    const isDuplicate = !!email && counts.get(email)! > 1;
    const { duplicated, index } = row.controls;
    if (isDuplicate === duplicated.value) continue;
    duplicated.setValue(isDuplicate, silently);
    putControl(row, 'duplicateIndex', isDuplicate && new FormControl(index.value, () => ({ duplicateError: true })));
  }
  form.updateValueAndValidity();
}

export function assignRole(form: PersonsForm, roleId: number) {
  for (const row of form.controls) {
    row.controls['role'].setValue(roleId, { onlySelf: true });
    row.updateValueAndValidity({ onlySelf: true });
  }
  form.updateValueAndValidity();
}

export function setIgnored(row: PersonGroup, isIgnored: boolean) {
  row.controls['ignore'].setValue(isIgnored, silently);
  if (isIgnored) row.disable();
  else row.enable();
}

function emailOf(row: PersonGroup): string {
  return (row.enabled && row.controls['email']?.value) || '';
}

function putControl(row: PersonGroup, name: string, control: FormControl | false | undefined) {
  delete row.controls[name];
  if (control) row.registerControl(name, control);
  row.updateValueAndValidity(silently);
}
