import { createSelector } from '@ngxs/store';
import { GroupMembershipState } from './group-membership.state';
import { UserState } from './user.state';
import { PersonProgramStatus } from '~/core/enums/people';
import { PersonNameHelper } from '~/core/helpers/person-name.helper';
import { CurrentTeamState } from '~/core/session/current-team.state';
import { CurrentUserSelectors } from '~/core/session/current-user.selectors';

export class UserSelectors {
  static readonly user = UserState.user;
  static readonly userPermission = UserState.userPermission;
  static readonly isLoading = UserState.isLoading;

  static readonly isEmailSetuped = createSelector([UserState.userForm], ({ model }) => !!model?.email);
  static readonly userPhoto = createSelector([UserState.userForm], ({ model }) => model?.photo);
  static readonly userFullName = createSelector([UserState.userForm], ({ model }) =>
    PersonNameHelper.getFullname(model ?? {}),
  );
  static readonly userStatus = createSelector([UserState.userPermission], record => record?.personProgramStatus);

  static readonly isFormValid = createSelector([UserState.userForm, UserState.permissionForm], (user, permission) =>
    [user, permission].every(({ status }) => status !== 'INVALID'),
  );
  static readonly isFormDirty = createSelector(
    [UserState.userForm, UserState.permissionForm],
    (user, permission) => !!(user.dirty || permission.dirty),
  );

  /** Active members sign in with their email, so only they themselves and administrators can change it. */
  static readonly isEmailEditable = createSelector(
    [UserState.userPermission, CurrentUserSelectors.user],
    (record, me) =>
      !!me && (me.isAdmin || me.id === record?.personId || record?.personProgramStatus !== PersonProgramStatus.Active),
  );

  static readonly isOwner = createSelector(
    [UserState.user, CurrentTeamState.team],
    (user, team) => !!user && user.id === team?.ownerId,
  );

  /** Groups of the shown person. Null while the store has the groups of another person. */
  static readonly groupsMembership = createSelector(
    [UserState.user, GroupMembershipState.personId, GroupMembershipState.groupsMembership],
    (user, personId, groups) => (user?.id === personId ? groups : null),
  );
}
