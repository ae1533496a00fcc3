export enum ImageUploaderMode {
  Default = 0,
  /** For a dialog or a panel: Cancel and Save stand in a row of their own. */
  Minimized = 1,
}

/** Which way the picture in the crop area has been turned. */
export enum ImagePosition {
  Default = 0,
  Left = 1,
  Right = 2,
  Reverse = 3,
}
