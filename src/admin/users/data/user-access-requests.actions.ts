import type { JoinProgramRequest } from '~/core/models/join-program-request';

export class LoadAccessRequests {
  static readonly type = '[UserAccessRequests] Load access requests';
}

export class ApproveAccessRequest {
  static readonly type = '[UserAccessRequests] Approve access request';
  constructor(readonly payload: JoinProgramRequest) {}
}

export class DenyAccessRequest {
  static readonly type = '[UserAccessRequests] Deny access request';
  constructor(readonly payload: JoinProgramRequest) {}
}

/**
 * Changes the role that a user gets when the join request is approved. The role is sent to the server only with the
 * approval.
 */
export class ChangeUserRole {
  static readonly type = '[UserAccessRequests] Change user role';
  constructor(
    readonly id: number,
    readonly newRoleId: number,
  ) {}
}
