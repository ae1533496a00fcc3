import { type AbstractControl, FormArray, FormControl, FormGroup } from '@angular/forms';

/** Lays what the server holds now over a form that is being edited: a field that has been changed keeps its value. */
export function fillUntouched(control: AbstractControl, latest: unknown) {
  if (control instanceof FormGroup || control instanceof FormArray) {
    const values = Object(latest);
    for (const [name, field] of Object.entries(control.controls)) fillUntouched(field, values[name]);
  } else if (control instanceof FormControl && control.pristine) {
    const value = latest ?? control.defaultValue;
    if (value !== control.value) control.setValue(value);
  }
}
