import { type Signal, computed } from '@angular/core';
import { toObservable, toSignal } from '@angular/core/rxjs-interop';
import { switchMap } from 'rxjs';
import type { EventForm } from '../data/event-form';

/** Returns the form in `editor` as a signal that also updates templates when the form's values or validity change. */
export function trackFormChanges(editor: Signal<EventForm>) {
  const formEvent = toSignal(toObservable(editor).pipe(switchMap(({ form }) => form.events)));
  return computed(
    () => {
      formEvent(); // updates this signal after each event of the form
      return editor();
    },
    { equal: () => false }, // notifies the readers although the form is the same object
  );
}
