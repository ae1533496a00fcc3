export interface Size {
  width: number;
  height: number;
}

export class ImageSizeCalculator {
  /**
   * Scales an image down to the given bounds, keeping its proportions. If the image's size is unknown, returns the
   * bounds themselves.
   */
  static calculateSize({ width, height }: Partial<Size>, maxSize: Size): Size {
    if (!(width && height && width > 0 && height > 0)) return { ...maxSize };
    const scale = Math.min(1, maxSize.width / width, maxSize.height / height);
    return { width: Math.round(width * scale) || 1, height: Math.round(height * scale) || 1 };
  }
}
