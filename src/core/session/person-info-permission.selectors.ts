import { CurrentUserSelectors } from './current-user.selectors';
import { AccessFlag, PermissionSection } from '~/core/enums/access';

const { can } = CurrentUserSelectors;
const { PersonInfoModule, PersonInfoNotesSection, PersonInfoContactsSection } = PermissionSection;

export class PersonInfoPermissionSelectors {
  static readonly canView = can(PersonInfoModule, AccessFlag.View);
  static readonly canEdit = can(PersonInfoModule, AccessFlag.Edit);
  static readonly canCreate = can(PersonInfoModule, AccessFlag.Create);
  static readonly canDelete = can(PersonInfoModule, AccessFlag.Delete);

  static readonly canViewNotes = can(PersonInfoNotesSection, AccessFlag.View);
  static readonly canEditNotes = can(PersonInfoNotesSection, AccessFlag.Edit);
  static readonly canCreateNotes = can(PersonInfoNotesSection, AccessFlag.Create);
  static readonly canDeleteNotes = can(PersonInfoNotesSection, AccessFlag.Delete);

  static readonly canViewContacts = can(PersonInfoContactsSection, AccessFlag.View);
  static readonly canEditContacts = can(PersonInfoContactsSection, AccessFlag.Edit);
  static readonly canCreateContacts = can(PersonInfoContactsSection, AccessFlag.Create);
  static readonly canDeleteContacts = can(PersonInfoContactsSection, AccessFlag.Delete);
}
