import type { Signal } from '@angular/core';
import { toObservable, toSignal } from '@angular/core/rxjs-interop';
import type { AbstractControl } from '@angular/forms';
import { map, startWith, switchMap } from 'rxjs';

/** Whether an option is to say that it still needs its file: once its question was touched, or refused. */
export function isFileMissing(control: Signal<AbstractControl>) {
  return toSignal(
    toObservable(control).pipe(
      switchMap(control =>
        control.events.pipe(
          startWith(null),
          map(() => control.touched && control.hasError('required')),
        ),
      ),
    ),
  );
}
