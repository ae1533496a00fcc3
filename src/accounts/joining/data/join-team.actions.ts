import type { JoinCodeResult } from './join-code-result';

export class ClearCodeResultAndErrors {
  static readonly type = '[JoinTeam] Clear code result and errors';
}

/** Looks up the team that belongs to the join code in the form. */
export class SendJoinCode {
  static readonly type = '[JoinTeam] Send join code';
}

export class SetCodeResult {
  static readonly type = '[JoinTeam] Set code result';
  constructor(readonly payload: JoinCodeResult | null) {}
}

/** Joins the team in the selected role, or sends a request to join if the team must approve that. */
export class SelectTeamRole {
  static readonly type = '[JoinTeam] Select team role';
}
