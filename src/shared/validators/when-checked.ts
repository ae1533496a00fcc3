import type { AbstractControl } from '@angular/forms';
import { filter, interval, map, merge, startWith, take } from 'rxjs';

/**
 * Answers whether the form is valid: at once, or when the server's checks of it have ended. Of those that begin as the
 * form's fields come to the screen, the end is not told.
 */
export function whenChecked(form: AbstractControl) {
  return merge(form.statusChanges, interval(100)).pipe(
    startWith(null),
    filter(() => !form.pending),
    take(1),
    map(() => form.valid),
  );
}
