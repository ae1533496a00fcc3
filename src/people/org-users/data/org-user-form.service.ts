import { Injectable, inject } from '@angular/core';
import { FormControl, FormGroup } from '@angular/forms';
import { UserValidationApiService } from '~/accounts/data/user-validation-api.service';
import { PersonDetails } from '~/core/models/person-details';
import { createPersonControls, fillForm, setRules, textControl } from '~/admin/users/data/person-controls';
import { FormValidators } from '~/shared/validators/form-validators';

export type OrgUserForm = ReturnType<typeof createForm>;

@Injectable({ providedIn: 'root' })
export class OrgUserFormService {
  private readonly validation = inject(UserValidationApiService);

  /** A given form is set up anew for the user. */
  createUserForm(user = new PersonDetails(), form = createForm()) {
    setRules(form.controls, user, this.validation);
    fillForm(form, user);
    return form;
  }
}

function createForm() {
  return new FormGroup(
    {
      id: new FormControl<number | null>(null),
      ...createPersonControls(),
      middleName: textControl(),
      relationship: textControl(),
      hasVideoAccess: new FormControl<boolean | null>(null),
      locked: new FormControl<boolean | null>(null),
      newPassword: textControl(FormValidators.patternPassword()),
      confirmPassword: textControl(),
    },
    FormValidators.matchPassword,
  );
}
