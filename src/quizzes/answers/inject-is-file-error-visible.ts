import type { Signal } from '@angular/core';
import { toObservable, toSignal } from '@angular/core/rxjs-interop';
import type { AbstractControl } from '@angular/forms';
import { map, startWith, switchMap } from 'rxjs';

/**
 * Returns a signal that is true while an option shows that its file is missing. A new option shows this error only
 * after the author has tried to leave the question or to save the quiz.
 */
export function injectIsFileErrorVisible(control: Signal<AbstractControl>) {
  const observeVisibleError = (option: AbstractControl) =>
    option.events.pipe(
      startWith(null),
      map(() => option.touched && option.hasError('required')),
    );
  return toSignal(toObservable(control).pipe(switchMap(observeVisibleError)));
}
