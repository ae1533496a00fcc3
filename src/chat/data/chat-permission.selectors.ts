import { AccessFlag, PermissionSection } from '~/core/enums/access';
import { CurrentUserSelectors } from '~/core/session/current-user.selectors';

export class ChatPermissionSelectors {
  static readonly canView = CurrentUserSelectors.can(PermissionSection.ChatModule, AccessFlag.View);
  static readonly canEdit = CurrentUserSelectors.can(PermissionSection.ChatModule, AccessFlag.Edit);
  static readonly canCreate = CurrentUserSelectors.can(PermissionSection.ChatModule, AccessFlag.Create);
  static readonly canDelete = CurrentUserSelectors.can(PermissionSection.ChatModule, AccessFlag.Delete);
  static readonly canDoVideoCalls = CurrentUserSelectors.can(PermissionSection.ChatVideoCalls, AccessFlag.View);
  static readonly canViewGroupConversations = CurrentUserSelectors.can(
    PermissionSection.ChatGroupConversations,
    AccessFlag.View,
  );
}
