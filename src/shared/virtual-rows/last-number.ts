import { type Signal, linkedSignal } from '@angular/core';

/** What is no number leaves the last one in force. */
export function lastNumber<Start extends number | undefined>(source: Signal<unknown>, start: Start) {
  return linkedSignal<unknown, number | Start>({
    source,
    computation: (value, previous) => (Number.isFinite(value) ? (value as number) : (previous?.value ?? start)),
  });
}
