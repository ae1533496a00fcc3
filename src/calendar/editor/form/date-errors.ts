import type { ErrorStateMatcher } from '@angular/material/core';

/**
 * Shows the errors of a date field immediately, because another field may have caused them. An unreadable date is only
 * reported after the user has left the field.
 */
export const dateErrors: ErrorStateMatcher = {
  isErrorState: control => !!control?.invalid && (control.touched || !control.hasError('matDatepickerParse')),
};
