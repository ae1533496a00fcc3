import type { JoinCodeResult } from './join-code-result';

export class ClearCodeResultAndErrors {
  static readonly type = '[JoinTeam] Clear code result and errors';
}

/** Looks up the code that the slice's form holds. */
export class SendJoinCode {
  static readonly type = '[JoinTeam] Send join code';
}

export class SetCodeResult {
  static readonly type = '[JoinTeam] Set code result';
  constructor(readonly payload: JoinCodeResult | null) {}
}

/** Joins, or asks to join, in the role that the slice's form holds. Completes when the server has said yes to that. */
export class SelectTeamRole {
  static readonly type = '[JoinTeam] Select team role';
}
