import type { RoleProgramApproval } from './role-program-approval';

export class LoadRoleProgramApprovals {
  static readonly type = '[RoleProgramApproval] Load role program approvals';
}

export class UpdateRoleProgramApprovals {
  static readonly type = '[RoleProgramApproval] Update role program approvals';
  constructor(readonly roleProgramApprovals: RoleProgramApproval[]) {}
}
