import { type Signal, linkedSignal } from '@angular/core';

/** Returns a signal that follows `source`, but keeps the previous number while `source` has no number. */
export function createLastNumberSignal<Start extends number | undefined>(source: Signal<unknown>, start: Start) {
  return linkedSignal<unknown, number | Start>({
    source,
    computation: (value, previous) => (Number.isFinite(value) ? (value as number) : (previous?.value ?? start)),
  });
}
