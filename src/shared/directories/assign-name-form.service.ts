import { Injectable, inject } from '@angular/core';
import { NonNullableFormBuilder, type ValidatorFn } from '@angular/forms';
import type { AssignNameDialogData } from './assign-name-dialog-data';
import { FormValidators } from '~/shared/validators/form-validators';

@Injectable({ providedIn: 'root' })
export class AssignNameFormService {
  private readonly forms = inject(NonNullableFormBuilder);

  createAssignNameForm({ name = '' }: Pick<AssignNameDialogData, 'name'>) {
    return this.forms.group({
      name: [name, [FormValidators.noWhitespaceHTMLValidator, requireDifferentName(name)]],
    });
  }
}

/** Creates a validator that rejects an empty name and the current name. */
function requireDifferentName(name: string): ValidatorFn {
  return ({ value }) => (value && value !== name ? null : { matchError: true });
}
