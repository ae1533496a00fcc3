import { FormControl, FormGroup } from '@angular/forms';
import { FormValidators } from '~/shared/validators/form-validators';

/** Creates the form group with the name of a position on the board. */
export function createPositionFormGroup(name: string) {
  const validators = FormValidators.notEmptyAndNoWhitespaceValidator;
  return new FormGroup({ cardName: new FormControl(name, { nonNullable: true, validators }) });
}

export type PositionGroup = ReturnType<typeof createPositionFormGroup>;
