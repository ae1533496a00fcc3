import { createSelector } from '@ngxs/store';
import { AccessFlag, PermissionSection } from '~/core/enums/access';
import { CurrentUserSelectors } from '~/core/session/current-user.selectors';

export class RolesAccessSelectors {
  static readonly canEdit = may(PermissionSection.TeamSettingsRolesSection, AccessFlag.Edit);
  static readonly canCreate = may(PermissionSection.TeamSettingsRolesSection, AccessFlag.Create);
  static readonly canDelete = may(PermissionSection.TeamSettingsRolesSection, AccessFlag.Delete);
  static readonly canEditUsers = may(PermissionSection.TeamSettingsUsersSection, AccessFlag.Edit);
}

function may(section: PermissionSection, level: AccessFlag) {
  return createSelector(
    [CurrentUserSelectors.can(section, level), CurrentUserSelectors.isAdmin],
    (can, isAdmin) => can || !!isAdmin,
  );
}
