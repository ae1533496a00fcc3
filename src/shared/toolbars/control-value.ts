import type { Signal } from '@angular/core';
import { toObservable, toSignal } from '@angular/core/rxjs-interop';
import type { AbstractControl } from '@angular/forms';
import { of, startWith, switchMap } from 'rxjs';

/** The value of whichever control, group or list there is at the moment. */
export function controlValue<Value>(control: Signal<AbstractControl<Value> | null | undefined>) {
  return toSignal(
    toObservable(control).pipe(switchMap(control => control?.valueChanges.pipe(startWith(control.value)) ?? of(null))),
  );
}
