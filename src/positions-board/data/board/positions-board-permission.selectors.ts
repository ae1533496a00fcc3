import { AccessFlag, PermissionSection } from '~/core/enums/access';
import { CurrentUserSelectors } from '~/core/session/current-user.selectors';

const { PositionsBoardModule, PositionsBoardAssignSection, PositionsBoardViewAssignedOnlySection } = PermissionSection;

export class PositionsBoardPermissionSelectors {
  static readonly canView = CurrentUserSelectors.can(PositionsBoardModule, AccessFlag.View);
  static readonly canEdit = CurrentUserSelectors.can(PositionsBoardModule, AccessFlag.Edit);
  static readonly canCreate = CurrentUserSelectors.can(PositionsBoardModule, AccessFlag.Create);
  static readonly canDelete = CurrentUserSelectors.can(PositionsBoardModule, AccessFlag.Delete);
  static readonly canViewAssign = CurrentUserSelectors.can(PositionsBoardAssignSection, AccessFlag.View);
  static readonly canViewAssignedOnly = CurrentUserSelectors.can(
    PositionsBoardViewAssignedOnlySection,
    AccessFlag.View,
    false,
  );
}
