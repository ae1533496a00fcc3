import type { JoinProgramRequest } from '~/core/models/join-program-request';

export class LoadUserTeams {
  static readonly type = '[Teams] Load user teams';
}

export class LoadProcessingUserTeams {
  static readonly type = '[Teams] Load processing user teams';
}

export class ReloadUserTeams {
  static readonly type = '[Teams] Reload user teams';
}

export class GetTeamsByIds {
  static readonly type = '[Teams] Get teams by ids';
  constructor(readonly ids: number[]) {}
}

export class LoadUserTeamRequests {
  static readonly type = '[Teams] Load user team requests';
}

export class CreateTeam {
  static readonly type = '[Teams] Create team';
  constructor(readonly model: { program: { name?: string } }) {}
}

export class RemoveTeam {
  static readonly type = '[Teams] Remove team';
  constructor(readonly payload: number) {}
}

export class RemoveTeamRequest {
  static readonly type = '[Teams] Remove team request';
  constructor(readonly payload: number) {}
}

export class SendRequestToTeam {
  static readonly type = '[Teams] Send request to team';
  constructor(readonly payload: JoinProgramRequest) {}
}

export class AddToTeam {
  static readonly type = '[Teams] Add to team';
  constructor(readonly payload: JoinProgramRequest) {}
}

export class RefreshTeamNotificationCounts {
  static readonly type = '[Teams] Refresh team notification counts';
}

export class ChangeAllowingChatForUser {
  static readonly type = '[Teams] Change allowing chat for user';
  constructor(readonly chatInAnyProgramEnabled: boolean) {}
}
