import type { CurrentUser } from '~/core/models/current-user';

type Profile = Pick<CurrentUser, 'firstName' | 'lastName' | 'photo' | 'email'>;

export class RemoveCurrentUserFromTeam {
  static readonly type = '[UserProfile] Remove current user from team';
  /** The team's id. */
  constructor(readonly payload: number) {}
}

export class GetProfileData {
  static readonly type = '[UserProfile] Get profile data';
}

export class UpdateProfile {
  static readonly type = '[UserProfile] Update profile';
  constructor(readonly model: Profile) {}
}

export class GetPrograms {
  static readonly type = '[UserProfile] Get programs';
}

export class OpenProfileAndLoadData {
  static readonly type = '[UserProfile] Open profile and load data';
  constructor(
    readonly personId: number,
    readonly selectedTabIndex: number,
  ) {}
}

/** The profile was saved: every copy of the person follows. */
export class RefreshUser {
  static readonly type = '[UserProfile] Refresh user';
  constructor(readonly model: Profile) {}
}
