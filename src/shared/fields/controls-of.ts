import { FormControl, type ValidatorFn } from '@angular/forms';

/** An empty control for each field, with its rules. A form that is filled and sent by the same list forgets none. */
export function controlsOf<Field extends string>(rules: Record<Field, ValidatorFn[]>) {
  const controls = Object.entries<ValidatorFn[]>(rules).map(([field, validators]) => [
    field,
    new FormControl(null, validators),
  ]);
  return Object.fromEntries(controls) as Record<Field, FormControl>;
}
