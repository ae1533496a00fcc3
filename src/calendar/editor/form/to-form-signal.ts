import { type Signal, computed } from '@angular/core';
import { toObservable, toSignal } from '@angular/core/rxjs-interop';
import { switchMap } from 'rxjs';
import type { EventForm } from '../data/event-form';

/**
 * Returns a signal of the event form that notifies its readers after each change of a value or of the form's status.
 */
export function createFormSignal(editor: Signal<EventForm>) {
  const change = toSignal(toObservable(editor).pipe(switchMap(({ form }) => form.events)));
  return computed(
    () => {
      change();
      return editor();
    },
    { equal: () => false },
  );
}
