import type { ErrorStateMatcher } from '@angular/material/core';

/** A date may be wrong because of another one, and says so at once; not while it is being typed. */
export const dateErrors: ErrorStateMatcher = {
  isErrorState: control => !!control?.invalid && (control.touched || !control.hasError('matDatepickerParse')),
};
