import { type Signal, inject } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { ActionStatus, Actions } from '@ngxs/store';
import { filter, map } from 'rxjs';

/** Whether one of these actions runs. To be called where services are injected. */
export function isRunning(...types: (new (...fields: never[]) => object)[]): Signal<boolean> {
  const running = new Set<object>();
  const changes = inject(Actions).pipe(
    filter(({ action }) => types.some(type => action instanceof type)),
    map(({ action, status }) => {
      if (status === ActionStatus.Dispatched) running.add(action);
      else running.delete(action);
      return running.size > 0;
    }),
  );
  return toSignal(changes, { initialValue: false });
}
