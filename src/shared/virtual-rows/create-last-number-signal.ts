import { type Signal, linkedSignal } from '@angular/core';

/** Returns a signal that keeps the last number if the source changes to anything else. */
export function createLastNumberSignal<Start extends number | undefined>(source: Signal<unknown>, start: Start) {
  return linkedSignal<unknown, number | Start>({
    source,
    computation: (value, previous) => (Number.isFinite(value) ? (value as number) : (previous?.value ?? start)),
  });
}
