import { Selector } from '@ngxs/store';
import { FIELD_IMAGE_UPLOADER_STATE, type FieldImageUploaderStateModel } from './field-image-uploader.token';
import { UploadState } from '~/core/enums/files';

export class FieldImageUploaderSelectors {
  /**
   * For pages that hold back their own Save, which would leave out a picture that is still being cut. The slice comes
   * with the first field.
   */
  @Selector([FIELD_IMAGE_UPLOADER_STATE])
  static isUploading(state: FieldImageUploaderStateModel | undefined) {
    return !!state && (state.isUploading || state.uploadState === UploadState.Uploaded);
  }
}
