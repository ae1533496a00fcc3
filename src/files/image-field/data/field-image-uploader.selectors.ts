import { Selector } from '@ngxs/store';
import { FIELD_IMAGE_UPLOADER_STATE, type FieldImageUploaderStateModel } from './field-image-uploader.token';
import { UploadState } from '~/core/enums/files';

export class FieldImageUploaderSelectors {
  /**
   * Whether an image is being cropped or uploaded. Pages then disable their Save button, because the new image isn't
   * stored yet.
   */
  @Selector([FIELD_IMAGE_UPLOADER_STATE])
  static isUploading(state: FieldImageUploaderStateModel | undefined) {
    return !!state && (state.isUploading || state.uploadState === UploadState.Uploaded);
  }
}
