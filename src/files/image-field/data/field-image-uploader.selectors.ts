import { Selector } from '@ngxs/store';
import { FIELD_IMAGE_UPLOADER_STATE, type FieldImageUploaderStateModel } from './field-image-uploader.token';

export class FieldImageUploaderSelectors {
  /** For pages that hold back their own Save. The slice comes with the first field. */
  @Selector([FIELD_IMAGE_UPLOADER_STATE])
  static isUploading(state: FieldImageUploaderStateModel | undefined) {
    return state?.isUploading ?? false;
  }
}
