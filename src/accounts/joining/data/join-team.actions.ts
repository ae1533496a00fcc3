import type { JoinCodeResult } from './join-code-result';

export class ClearCodeResultAndErrors {
  static readonly type = '[JoinTeam] Clear code result and errors';
}

/** Looks up the team for the join code in the form (`JoinCodeForm`). */
export class SendJoinCode {
  static readonly type = '[JoinTeam] Send join code';
}

export class SetCodeResult {
  static readonly type = '[JoinTeam] Set code result';
  constructor(readonly payload: JoinCodeResult | null) {}
}

/**
 * Joins the team, or requests to join it, with the role in the form (`JoinRoleForm`). Completes when the server has
 * accepted the request.
 */
export class SelectTeamRole {
  static readonly type = '[JoinTeam] Select team role';
}
