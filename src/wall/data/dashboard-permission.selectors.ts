import { AccessFlag, PermissionSection } from '~/core/enums/access';
import { CurrentUserSelectors } from '~/core/session/current-user.selectors';

const { DashboardModule, DashboardCommentsSection } = PermissionSection;
const createAndEdit = AccessFlag.Create | AccessFlag.Edit;

export class DashboardPermissionSelectors {
  static readonly canView = CurrentUserSelectors.can(DashboardModule, AccessFlag.View);
  static readonly canCreateEdit = CurrentUserSelectors.can(DashboardModule, createAndEdit);
  static readonly canDelete = CurrentUserSelectors.can(DashboardModule, AccessFlag.Delete);
  static readonly canViewComments = CurrentUserSelectors.can(DashboardCommentsSection, AccessFlag.View);
  static readonly canCreateEditComments = CurrentUserSelectors.can(DashboardCommentsSection, createAndEdit);
  static readonly canDeleteComments = CurrentUserSelectors.can(DashboardCommentsSection, AccessFlag.Delete);
}
