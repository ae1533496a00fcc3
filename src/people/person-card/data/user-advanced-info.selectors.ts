import { createSelector } from '@ngxs/store';
import { PersonInfoLayoutState } from './person-info-layout.state';
import { PersonInfoState } from './person-info.state';
import { PersonInfoPermissionSelectors } from '~/core/session/person-info-permission.selectors';
import { FieldImageUploaderSelectors } from '~/files/image-field/data/field-image-uploader.selectors';

export class UserAdvancedInfoSelectors {
  static readonly isEditMode = PersonInfoLayoutState.isEditMode;
  static readonly person = PersonInfoState.person;

  static readonly canSave = createSelector(
    [PersonInfoState.personForm, FieldImageUploaderSelectors.isUploading],
    (form, isUploading) => !!form?.dirty && form.status === 'VALID' && !isUploading,
  );

  static readonly canEditOrDeletePersonInfo = createSelector(
    [PersonInfoPermissionSelectors.canEdit, PersonInfoPermissionSelectors.canDelete],
    (canEdit, canDelete) => canEdit || canDelete,
  );
}
