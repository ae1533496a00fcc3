export class LoadPreviewFileExtensions {
  static readonly type = '[FileParse] Load PreviewFileExtensions';
}

export class LoadThumbnailFileExtensions {
  static readonly type = '[FileParse] Load ThumbnailFileExtensions';
}
