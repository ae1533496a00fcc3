import { type Signal, linkedSignal } from '@angular/core';

/** Returns a signal with the last number in the source. Other values of the source are ignored. */
export function createLastNumberSignal<Start extends number | undefined>(source: Signal<unknown>, start: Start) {
  return linkedSignal<unknown, number | Start>({
    source,
    computation: (value, previous) => (Number.isFinite(value) ? (value as number) : (previous?.value ?? start)),
  });
}
