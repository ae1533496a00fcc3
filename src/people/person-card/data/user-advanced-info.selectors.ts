import { createSelector } from '@ngxs/store';
import { PersonInfoLayoutState } from './person-info-layout.state';
import { PersonInfoState } from './person-info.state';
import { PersonInfoPermissionSelectors } from '~/core/session/person-info-permission.selectors';

export class UserAdvancedInfoSelectors {
  static readonly isEditMode = PersonInfoLayoutState.isEditMode;
  static readonly person = PersonInfoState.person;

  static readonly canSave = createSelector(
    [PersonInfoState.personForm],
    form => !!form?.dirty && form.status === 'VALID',
  );

  static readonly canEditOrDeletePersonInfo = createSelector(
    [PersonInfoPermissionSelectors.canEdit, PersonInfoPermissionSelectors.canDelete],
    (canEdit, canDelete) => canEdit || canDelete,
  );
}
