import { createSelector } from '@ngxs/store';
import { RoleProgramApproval } from './role-program-approval';
import { RoleProgramApprovalState } from './role-program-approval.state';
import { AuthState } from '~/core/session/auth.state';

export class RoleProgramApprovalSelectors {
  /** Every role of the team, with its rule. */
  static readonly roleProgramApprovals = createSelector(
    [AuthState.roles, RoleProgramApprovalState.roleProgramApprovals],
    (roles, open) =>
      roles.map(role => new RoleProgramApproval({ ...role, isApproval: !open.some(({ id }) => id === role.id) })),
  );
}
