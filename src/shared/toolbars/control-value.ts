import type { Signal } from '@angular/core';
import { toObservable, toSignal } from '@angular/core/rxjs-interop';
import type { FormControl } from '@angular/forms';
import { of, startWith, switchMap } from 'rxjs';

/** The value of whichever control there is at the moment. */
export function controlValue(control: Signal<FormControl | null | undefined>) {
  return toSignal(
    toObservable(control).pipe(switchMap(control => control?.valueChanges.pipe(startWith(control.value)) ?? of(null))),
  );
}
