import { AccessFlag, PermissionSection } from '~/core/enums/access';
import { CurrentUserSelectors } from '~/core/session/current-user.selectors';
import { LibraryPermissionSelectors } from '~/files/library/data/library-permission.selectors';

export class PickerPermissionSelectors {
  static readonly canViewLibrary = CurrentUserSelectors.can(PermissionSection.LibraryModule, AccessFlag.View);
  static readonly canCreateInLibrary = LibraryPermissionSelectors.canCreate;
  static readonly canDeleteInLibrary = LibraryPermissionSelectors.canDelete;
}
