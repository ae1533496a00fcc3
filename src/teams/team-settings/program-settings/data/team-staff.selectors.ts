import { createSelector } from '@ngxs/store';
import { TeamStaffState } from './team-staff.state';
import { CurrentTeamState } from '~/core/session/current-team.state';
import { CurrentUserSelectors } from '~/core/session/current-user.selectors';

export class TeamStaffSelectors {
  static readonly team = TeamStaffState.team;
  static readonly teamOwnerId = TeamStaffState.teamOwnerId;

  /** Without the owner. */
  static readonly teamStaff = createSelector([TeamStaffState.teamUsers, TeamStaffState.teamOwnerId], (users, ownerId) =>
    users.filter(({ id }) => id !== ownerId),
  );

  static readonly currentOwnerTeam = createSelector(
    [TeamStaffState.teamUsers, TeamStaffState.teamOwnerId],
    (users, ownerId) => users.find(({ id }) => id === ownerId) ?? null,
  );

  /** The choice that the next save carries out. One that names the real owner is none. */
  static readonly pendingOwner = createSelector(
    [TeamStaffState.newOwner, CurrentTeamState.ownerId],
    (choice, ownerId) => (choice?.personId === ownerId ? null : choice),
  );

  static readonly isOwnerOrAdmin = createSelector(
    [CurrentUserSelectors.isOwner, CurrentUserSelectors.isAdmin],
    (isOwner, isAdmin) => isOwner || !!isAdmin,
  );
}
