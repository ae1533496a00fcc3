import { FormControl, FormGroup } from '@angular/forms';
import { FormValidators } from '~/shared/validators/form-validators';

export function createGroupForm() {
  return new FormGroup({ name: new FormControl('', FormValidators.notEmptyAndNoWhitespaceValidator) });
}

export type GroupForm = ReturnType<typeof createGroupForm>;
