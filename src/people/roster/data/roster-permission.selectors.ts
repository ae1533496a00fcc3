import { AccessFlag, PermissionSection } from '~/core/enums/access';
import { CurrentUserSelectors } from '~/core/session/current-user.selectors';

const { RosterModule, RosterPersonnelSection } = PermissionSection;

export class RosterPermissionSelectors {
  static readonly canView = CurrentUserSelectors.can(RosterModule, AccessFlag.View);
  static readonly canEdit = CurrentUserSelectors.can(RosterModule, AccessFlag.Edit);
  static readonly canViewPersonnel = CurrentUserSelectors.can(RosterPersonnelSection, AccessFlag.View);
  static readonly canEditPersonnel = CurrentUserSelectors.can(RosterPersonnelSection, AccessFlag.Edit);
}
