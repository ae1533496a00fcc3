import { createSelector } from '@ngxs/store';
import { AccessFlag, PermissionSection } from '~/core/enums/access';
import { CurrentUserSelectors } from '~/core/session/current-user.selectors';

export class RolesAccessSelectors {
  static readonly canEdit = createPermissionSelector(PermissionSection.TeamSettingsRolesSection, AccessFlag.Edit);
  static readonly canCreate = createPermissionSelector(PermissionSection.TeamSettingsRolesSection, AccessFlag.Create);
  static readonly canDelete = createPermissionSelector(PermissionSection.TeamSettingsRolesSection, AccessFlag.Delete);
  static readonly canEditUsers = createPermissionSelector(PermissionSection.TeamSettingsUsersSection, AccessFlag.Edit);
}

function createPermissionSelector(section: PermissionSection, level: AccessFlag) {
  return createSelector(
    [CurrentUserSelectors.can(section, level), CurrentUserSelectors.isAdmin],
    (can, isAdmin) => can || !!isAdmin,
  );
}
