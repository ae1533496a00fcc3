export interface UserGroupsUpdate {
  memberId: number;
  /** The custom groups that the person belonged to when the choice began. */
  formerIds: number[];
  /** Those that the person is to belong to. */
  groupIds: number[];
}

export class LoadListWithMembers {
  static readonly type = '[GroupMembership] Load list with members';
  /** The person shown. */
  constructor(readonly currentUserId: number) {}
}

export class RemoveGroupMemberships {
  static readonly type = '[GroupMembership] Remove group memberships';
  constructor(
    readonly userId: number,
    readonly groupId: number,
  ) {}
}

export class UpdateUserGroups {
  static readonly type = '[GroupMembership] Update user groups';
  constructor(readonly model: UserGroupsUpdate) {}
}

/** The group that is selected already is unselected. */
export class SelectGroup {
  static readonly type = '[GroupMembership] Select group';
  constructor(readonly groupId: number | null) {}
}

export class UnselectGroup {
  static readonly type = '[GroupMembership] Unselect group';
}
