import { inject } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { Actions, type ActionType, ofActionCompleted, ofActionDispatched } from '@ngxs/store';
import { map, merge, scan } from 'rxjs';

type ActionClass = ActionType & (new (...args: never[]) => object);

/** Those actions of some kinds that have been dispatched from now on, by whomever, and have not ended yet. */
export function injectActionsUnderWay<Kinds extends ActionClass[]>(...kinds: Kinds) {
  const actions = inject(Actions);
  const started = actions.pipe(
    ofActionDispatched(...(kinds as ActionType[])),
    map(action => ({ action, hasEnded: false })),
  );
  const ended = actions.pipe(
    ofActionCompleted(...(kinds as ActionType[])),
    map(({ action }) => ({ action, hasEnded: true })),
  );
  const none: InstanceType<Kinds[number]>[] = [];
  const underWay = merge(started, ended).pipe(
    scan((all, { action, hasEnded }) => (hasEnded ? all.filter(other => other !== action) : [...all, action]), none),
  );
  return toSignal(underWay, { initialValue: none });
}
