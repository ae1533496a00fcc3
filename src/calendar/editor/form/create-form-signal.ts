import { type Signal, computed } from '@angular/core';
import { toObservable, toSignal } from '@angular/core/rxjs-interop';
import { switchMap } from 'rxjs';
import type { EventForm } from '../data/event-form';

/**
 * Returns a signal with the event form. Unlike `editor`, it also notifies its readers when a value or the validity of
 * the form changes.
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
