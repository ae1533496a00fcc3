import type { AttachedFile } from '~/core/models/attached-file';

export class LoadImage {
  static readonly type = '[FieldImageUploader] Load image';
}

export class ResetFieldImageUploaderState {
  static readonly type = '[FieldImageUploader] Reset field image uploader state';
}

export class SetImageBlobToNull {
  static readonly type = '[FieldImageUploader] Set image blob to null';
}

export class SaveImage {
  static readonly type = '[FieldImageUploader] Save image';
  constructor(readonly payload: { blob: Blob; isFree: boolean; isStoredAsSystem: boolean }) {}
}

export class SetImageFromChangedFile {
  static readonly type = '[FieldImageUploader] Set image from changed file';
  constructor(readonly payload: Blob & { name?: string }) {}
}

export class SetImageFromDroppedFile {
  static readonly type = '[FieldImageUploader] Set image from dropped file';
  constructor(readonly payload: AttachedFile) {}
}

export class SetInitialBlob {
  static readonly type = '[FieldImageUploader] Set initial blob';
  constructor(readonly payload: Blob) {}
}

export class SetImagePath {
  static readonly type = '[FieldImageUploader] Set image path';
  constructor(readonly payload: string | null) {}
}

export class UploadImage {
  static readonly type = '[FieldImageUploader] Upload image';
  constructor(readonly payload: AttachedFile) {}
}

/**
 * Dispatched after the server has stored an image. `payload.path` is the path on the server, `payload.file` the
 * uploaded blob, by which an image field recognises its own upload.
 */
export class ImageUploaded {
  static readonly type = '[FieldImageUploader] Image uploaded';
  constructor(readonly payload: AttachedFile) {}
}
