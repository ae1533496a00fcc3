import { inject } from '@angular/core';
import { type StateContext, type StateOperator, Store } from '@ngxs/store';
import { teamLeft } from './team-left';

/**
 * A slice's `ngxsOnInit`: what it holds of a team goes when the person leaves it. An operator such as `patch` says
 * which part, `also` what else is to be done.
 */
export function forgetWithTeam<Model>(empty: Model | StateOperator<Model>, also?: () => void) {
  const store = inject(Store);
  return ({ setState }: StateContext<Model>) => {
    teamLeft(store).subscribe(() => {
      also?.();
      setState(empty);
    });
  };
}
