export class LoadOrgUser {
  static readonly type = '[OrgUser] Load user';
  /** The person's id. */
  constructor(readonly payload: number) {}
}

export class LoadOrgUserContacts {
  static readonly type = '[OrgUser] Load contacts';
  /** The person's id. */
  constructor(readonly payload: number) {}
}

export class LoadOrgUserMemberships {
  static readonly type = '[OrgUser] Load memberships';
  /** The person's id. */
  constructor(readonly payload: number) {}
}

export class SaveOrgUser {
  static readonly type = '[OrgUser] Save user';
}

export class CloseOrgUser {
  static readonly type = '[OrgUser] Close user';
}

export class DeleteOrgUser {
  static readonly type = '[OrgUser] Delete user';
}

export class PrintOrgUser {
  static readonly type = '[OrgUser] Print user';
}

export class DownloadOrgUser {
  static readonly type = '[OrgUser] Download user';
}

export class OpenOrgUserContact {
  static readonly type = '[OrgUser] Open contact';
  /** The id of the person who is the contact. */
  constructor(readonly payload: number) {}
}

export class CloseOrgUserContact {
  static readonly type = '[OrgUser] Close contact';
}

export class SendOrgUserInvite {
  static readonly type = '[OrgUser] Send invite';
  /** The membership's id. */
  constructor(readonly payload: number) {}
}

export class GetOrgUserProgramInfo {
  static readonly type = '[OrgUser] Get program info';
  /** The team's id. */
  constructor(readonly payload: number) {}
}

export class ClearOrgUserProgramInfo {
  static readonly type = '[OrgUser] Clear program info';
}

export class ResetOrgUserPassword {
  static readonly type = '[OrgUser] Reset password';
}
