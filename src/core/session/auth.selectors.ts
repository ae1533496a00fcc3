import { createSelector } from '@ngxs/store';
import { AuthState } from './auth.state';

export class AuthSelectors {
  /** The name of a role by its id. */
  static readonly rolesMap = createSelector(
    [AuthState.roles],
    roles => new Map(roles.map(({ id, name }) => [id, name])),
  );
}
