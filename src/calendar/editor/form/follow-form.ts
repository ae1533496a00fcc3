import { type Signal, computed } from '@angular/core';
import { toObservable, toSignal } from '@angular/core/rxjs-interop';
import { switchMap } from 'rxjs';
import type { EventForm } from '../data/event-form';

/** The form, which counts as new after each change of its values or its state. */
export function followForm(editor: Signal<EventForm>) {
  const change = toSignal(toObservable(editor).pipe(switchMap(({ form }) => form.events)));
  return computed(
    () => {
      change();
      return editor();
    },
    { equal: () => false },
  );
}
