import { StateToken } from '@ngxs/store';
import type { UploadState } from '~/core/enums/files';
import type { AttachedFile } from '~/core/models/attached-file';

export interface FieldImageUploaderStateModel {
  /** `path` names the stored picture; `file` is one that is to take its place. */
  image: AttachedFile;
  /** The crop area before anybody has touched it. */
  initialBlob: Blob | null;
  isUploading: boolean;
  /** Where the crop area gets its picture. */
  source: string | null;
  uploadState: UploadState;
}

export const FIELD_IMAGE_UPLOADER_STATE = new StateToken<FieldImageUploaderStateModel>('fieldImageUploader');
