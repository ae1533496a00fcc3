/** Some browsers give a drawing without a size of its own none. */
export function pictureSize({ naturalWidth, naturalHeight }: HTMLImageElement) {
  return { width: naturalWidth || 300, height: naturalHeight || 150 };
}
