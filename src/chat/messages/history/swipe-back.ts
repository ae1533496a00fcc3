export interface Point {
  x: number;
  y: number;
}

/** A copy: Safari moves one touch object along with the finger. */
export function pointOf({ screenX, screenY }: Touch): Point {
  return { x: screenX, y: screenY };
}

/** More than a quarter of the screen to the right, and more sideways than up or down. */
export function isSwipeBack(start: Point, end: Point, screenWidth: number) {
  const across = end.x - start.x;
  return across > screenWidth / 4 && across > Math.abs(end.y - start.y);
}
