import { booleanAttribute, Directive, input } from '@angular/core';
import type { FormGroup } from '@angular/forms';

@Directive()
export abstract class BaseChipsField {
  /** Gets a control of the field's own, under `name`. */
  readonly parentFormGroup = input<FormGroup | null>();
  readonly name = input('');
  readonly label = input<string>();
  readonly required = input(false, { transform: booleanAttribute });
  /** At the start; afterwards the form decides. */
  readonly isDisabled = input(false, { transform: booleanAttribute });
  readonly readonly = input(false, { transform: booleanAttribute });
}
