import type { Type } from '@angular/core';

export interface Bench {
  /** Also the last segment of its address: #/workbench/counter */
  name: string;
  load: () => Promise<Type<unknown>>;
}

/** Every widget has a bench that shows it in all its states. One line each, in alphabetical order. */
export const benches: Bench[] = [
  { name: 'counter', load: () => import('./benches/counter.bench').then(m => m.CounterBench) },
];
