import type { NewUser } from './new-user';
import type { JoinProgramRequest } from '~/core/models/join-program-request';

export class LoadUsers {
  static readonly type = '[Users] Load users';
}

/** Deletes the users, or none of them if the owner of the team is among them. */
export class DeleteUsersWhoAreNotOwners {
  static readonly type = '[Users] Delete users who are not owners';
  constructor(
    readonly personIds: number[],
    readonly programId: number,
  ) {}
}

export class DeleteUsers {
  static readonly type = '[Users] Delete users';
  constructor(readonly payload: number[]) {}
}

export class ShowOwnerDeleteInfo {
  static readonly type = '[Users] Show owner delete info';
}

/** Creates the users. The action `HubMassUploadPersonFinished` reports when the server has finished. */
export class InviteUsers {
  static readonly type = '[Users] Invite users';
  constructor(readonly payload: NewUser[]) {}
}

export class InviteUsersById {
  static readonly type = '[Users] Invite users by id';
  constructor(readonly payload: number[]) {}
}

export class AddProcessingUser {
  static readonly type = '[Users] Add processing user';
  constructor(readonly payload: JoinProgramRequest) {}
}

export class ClearNewUserIds {
  static readonly type = '[Users] Clear new user ids';
}

export class PrintUsers {
  static readonly type = '[Users] Print users';
}

export class SetUsersGridOffset {
  static readonly type = '[Users] Set users grid offset';
  constructor(readonly payload?: number | null) {}
}

export class AgreeWithCoppa {
  static readonly type = '[Users] Agree with coppa';
}

export class StartUploadUsers {
  static readonly type = '[Users] Start upload users';
}
