import { FormControl, type FormGroup, type ValidatorFn, Validators } from '@angular/forms';
import type { UserValidationApiService } from '~/accounts/data/user-validation-api.service';
import type { Dayjs } from '~/core/helpers/dayjs';
import type { Person } from '~/core/models/person';
import { FormValidators } from '~/shared/validators/form-validators';

export type PersonControls = ReturnType<typeof createPersonControls>;

export const textControl = (rules?: ValidatorFn | ValidatorFn[]) => new FormControl<string | null>(null, rules);

/** What both pages of a user, the team's and the organisation's, let the staff edit. */
export function createPersonControls() {
  return {
    photo: textControl(),
    email: textControl(),
    firstName: textControl(Validators.required),
    lastName: textControl(Validators.required),
    mobile: textControl(),
    dateOfBirth: new FormControl<Dayjs | null>(null),
    addressLine1: textControl(),
    addressLine2: textControl(),
    city: textControl(),
    stateProvidence: textControl(),
    zipCode: textControl(),
    country: textControl(),
  };
}

/** What depends on the stored record. Somebody may have no address, but one that was set can't be taken away. */
export function setRules(
  { email, mobile }: PersonControls,
  person: Partial<Person>,
  validation: UserValidationApiService,
) {
  mobile.setValidators(
    FormValidators.unlessStored(() => person.mobile, [Validators.maxLength(18), FormValidators.patternMobile()]),
  );
  email.setValidators([...(person.email ? [Validators.required] : []), FormValidators.emailValidator()]);
  email.setAsyncValidators(person.id ? FormValidators.emailAlreadyExists(validation, person.id) : null);
}

/** Every control takes the record's field of its name, and counts as unchanged. What can't be saved so says why. */
export function fillForm(form: FormGroup, record: object) {
  const fields = record as Record<string, unknown>;
  form.reset(Object.fromEntries(Object.keys(form.controls).map(name => [name, fields[name] ?? null])));
  for (const control of Object.values(form.controls)) if (control.invalid) control.markAsTouched();
}
