export interface Size {
  width: number;
  height: number;
}

const leastSide = 205;
/** In pixels of the surface, and in those of the screen. */
const lineWidth = 4;
const leastShownWidth = 3;

/** The picture's own size; a small one is enlarged, so that there is room to draw. */
export function calculateImageSizeData({ width, height }: Size): Size {
  const scale = Math.max(1, leastSide / Math.min(width, height));
  return { width: Math.round(width * scale), height: Math.round(height * scale) };
}

/** `drawRatio` is the number of the surface's pixels under one of the screen's. */
export function penWidth(drawRatio: number) {
  return Math.max(lineWidth, leastShownWidth * drawRatio);
}
