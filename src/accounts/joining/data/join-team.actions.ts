import type { JoinCodeResult } from './join-code-result';

export class ClearCodeResultAndErrors {
  static readonly type = '[JoinTeam] Clear code result and errors';
}

/** Looks up the team for the join code that the user has entered. The code is in the `codeForm` of the slice. */
export class SendJoinCode {
  static readonly type = '[JoinTeam] Send join code';
}

export class SetCodeResult {
  static readonly type = '[JoinTeam] Set code result';
  constructor(readonly payload: JoinCodeResult | null) {}
}

/**
 * Joins the team, or requests to join it, with the role in the `roleForm` of the slice. Completes when the server has
 * accepted the request.
 */
export class SelectTeamRole {
  static readonly type = '[JoinTeam] Select team role';
}
