export interface Size {
  width: number;
  height: number;
}

/** The handles, by the sides at which they stand: top, right, bottom, left. */
export const points = ['t', 'rt', 'r', 'rb', 'b', 'lb', 'l', 'lt'] as const;

export type Point = (typeof points)[number];

const minimumWidth = 90;
const minimumHeight = 30;

/** The size once a handle has been dragged that far. The proportions stay. */
export function resize({ width, height }: Size, point: Point, dx: number, dy: number, editorWidth: number): Size {
  const ratio = width / height;
  const outwards = (distance: number, near: string, far: string) =>
    point.includes(near) ? -distance : point.includes(far) ? distance : 0;
  const [byWidth, byHeight] = [outwards(dx, 'l', 'r'), outwards(dy, 't', 'b') * ratio];
  const growth = Math.abs(byWidth) > Math.abs(byHeight) ? byWidth : byHeight;
  // What began smaller may stay so.
  const least = Math.min(width, Math.max(minimumWidth, minimumHeight * ratio));
  const newWidth = Math.min(Math.max(width + growth, least), editorWidth);
  return { width: Math.round(newWidth), height: Math.round(newWidth / ratio) };
}
