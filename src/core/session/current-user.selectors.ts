import { createSelector } from '@ngxs/store';
import { can } from './access-check';
import { AuthSelectors } from './auth.selectors';
import { CurrentTeamState } from './current-team.state';
import { CurrentUserState } from './current-user.state';
import type { AccessFlag, PermissionSection } from '~/core/enums/access';
import { AvailabilityStatus } from '~/core/enums/people';

const accessSelectors = new Map<string, ReturnType<typeof createAccessSelector>>();

export class CurrentUserSelectors {
  static readonly user = CurrentUserState.user;
  static readonly userId = CurrentUserState.userId;
  static readonly userEmail = CurrentUserState.userEmail;
  static readonly firstName = CurrentUserState.userFirstName;
  static readonly fullName = CurrentUserState.userFullName;
  static readonly userFullName = CurrentUserState.userFullName;
  static readonly isAdmin = CurrentUserState.isAdmin;
  static readonly canCreateProgram = CurrentUserState.canCreateProgram;
  static readonly accesses = CurrentUserState.accesses;
  static readonly currentTeamId = CurrentUserState.currentTeamId;
  static readonly teamIds = CurrentUserState.teamIds;

  static readonly isOwner = createSelector(
    [CurrentUserState.userId, CurrentTeamState.team],
    (userId, team) => !!userId && userId === team?.ownerId,
  );

  static readonly isAvailable = createHasAvailabilitySelector(AvailabilityStatus.Available);
  static readonly isBusy = createHasAvailabilitySelector(AvailabilityStatus.Busy);
  static readonly isDoNotDisturb = createHasAvailabilitySelector(AvailabilityStatus.DoNotDisturb);

  static readonly currentUserRoleName = createSelector(
    [CurrentUserState.userId, CurrentTeamState.members, AuthSelectors.rolesMap],
    (userId, members, roles) => {
      const member = members.find(({ id }) => id === userId);
      return member && roles.get(member.roleId);
    },
  );

  /**
   * Selects whether the user has the access right `level` for a section. Returns the same selector for the same
   * arguments.
   */
  static can(section: PermissionSection, level: AccessFlag, ownerHasAllRights = true) {
    const key = [section, level, ownerHasAllRights].join();
    const selector = accessSelectors.get(key) ?? createAccessSelector(section, level, ownerHasAllRights);
    accessSelectors.set(key, selector);
    return selector;
  }
}

function createHasAvailabilitySelector(status: AvailabilityStatus) {
  return createSelector([CurrentUserState.userAvailabilityStatus], current => current === status);
}

function createAccessSelector(section: PermissionSection, level: AccessFlag, ownerHasAllRights: boolean) {
  return createSelector([CurrentUserState.user, CurrentTeamState.team], (user, team) =>
    can(user, team, section, level, ownerHasAllRights),
  );
}
