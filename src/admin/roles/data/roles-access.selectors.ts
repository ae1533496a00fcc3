import { createSelector } from '@ngxs/store';
import { AccessFlag, PermissionSection } from '~/core/enums/access';
import { CurrentUserSelectors } from '~/core/session/current-user.selectors';

export class RolesAccessSelectors {
  static readonly canEdit = createRightSelector(PermissionSection.TeamSettingsRolesSection, AccessFlag.Edit);
  static readonly canCreate = createRightSelector(PermissionSection.TeamSettingsRolesSection, AccessFlag.Create);
  static readonly canDelete = createRightSelector(PermissionSection.TeamSettingsRolesSection, AccessFlag.Delete);
  static readonly canEditUsers = createRightSelector(PermissionSection.TeamSettingsUsersSection, AccessFlag.Edit);
}

function createRightSelector(section: PermissionSection, level: AccessFlag) {
  return createSelector(
    [CurrentUserSelectors.can(section, level), CurrentUserSelectors.isAdmin],
    (can, isAdmin) => can || !!isAdmin,
  );
}
