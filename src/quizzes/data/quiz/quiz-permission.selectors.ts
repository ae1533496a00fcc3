import { AccessFlag, PermissionSection } from '~/core/enums/access';
import { CurrentUserSelectors } from '~/core/session/current-user.selectors';

const { QuizModule, QuizAssignSection, QuizGradingSection, QuizViewAssignedOnlySection, QuizViewProgressSection } =
  PermissionSection;

export class QuizPermissionSelectors {
  static readonly canView = CurrentUserSelectors.can(QuizModule, AccessFlag.View);
  static readonly canEdit = CurrentUserSelectors.can(QuizModule, AccessFlag.Edit);
  static readonly canCreate = CurrentUserSelectors.can(QuizModule, AccessFlag.Create);
  static readonly canDelete = CurrentUserSelectors.can(QuizModule, AccessFlag.Delete);
  static readonly canViewAssignedOnly = CurrentUserSelectors.can(QuizViewAssignedOnlySection, AccessFlag.View, false);
  static readonly canViewAssign = CurrentUserSelectors.can(QuizAssignSection, AccessFlag.View);
  static readonly canViewGrading = CurrentUserSelectors.can(QuizGradingSection, AccessFlag.View);
  static readonly canViewProgress = CurrentUserSelectors.can(QuizViewProgressSection, AccessFlag.View);
}
