import type { ProgramSettings } from './program-settings';
import type { PersonRoleChange } from '~/admin/roles/data/person-role-change';

// The "С" of both "Сhange" is Cyrillic, and has to stay so.

/** Hands the team over; the role is the one that the former owner gets. */
export class ChangeOwnerTeam {
  static readonly type = '[TeamStaff] Сhange owner Team';
  constructor(readonly model: PersonRoleChange) {}
}

/** Notes who is to own the team after the next save. */
export class ChangeOwnerId {
  static readonly type = '[TeamStaff] Сhange owner id';
  constructor(readonly model: PersonRoleChange) {}
}

export class GetTeamStaff {
  static readonly type = '[TeamStaff] Get team staff';
}

export class GetCurrentTeam {
  static readonly type = '[TeamStaff] Get current team';
}

export class UpdateCurrentTeam {
  static readonly type = '[TeamStaff] Update current team';
  constructor(readonly program: ProgramSettings) {}
}
