import type { AbstractControl } from '@angular/forms';
import { filter, map, startWith, take } from 'rxjs';

/** Answers whether the form is valid: at once, or when the server's checks of it have ended. */
export function whenChecked(form: AbstractControl) {
  return form.statusChanges.pipe(
    startWith(null),
    filter(() => !form.pending),
    take(1),
    map(() => form.valid),
  );
}
