export interface Point {
  x: number;
  y: number;
}

export interface Size {
  width: number;
  height: number;
}

/** Of a content as large as its frame, with the picture in its middle: scaled from its upper left corner, then moved. */
export interface Placement {
  scale: number;
  moveX: number;
  moveY: number;
}

/** Both unscaled. */
export interface Measures {
  frame: Size;
  picture: Size;
}

export const origin: Point = { x: 0, y: 0 };
export const atRest: Placement = { scale: 1, moveX: 0, moveY: 0 };

export function overflows(scale: number, { frame, picture }: Measures) {
  return scale >= 1 && (picture.width * scale > frame.width || picture.height * scale > frame.height);
}

export function moved({ scale, moveX, moveY }: Placement, from: Point, to: Point): Placement {
  return { scale, moveX: moveX + to.x - from.x, moveY: moveY + to.y - from.y };
}

/** What lies under the point stays there. */
export function zoomedAt(former: Placement, scale: number, { x, y }: Point): Placement {
  const ratio = scale / former.scale;
  return { scale, moveX: x - (x - former.moveX) * ratio, moveY: y - (y - former.moveY) * ratio };
}

export function centred(scale: number, { width, height }: Size) {
  return zoomedAt(atRest, scale, { x: width / 2, y: height / 2 });
}

/** On each axis a picture smaller than the frame is centred, and a larger one leaves no gap. */
export function limited({ scale, moveX, moveY }: Placement, { frame, picture }: Measures): Placement {
  const limit = (move: number, side: keyof Size) => {
    const middle = (frame[side] * (1 - scale)) / 2;
    const play = Math.max(0, (picture[side] * scale - frame[side]) / 2);
    return Math.min(middle + play, Math.max(middle - play, move));
  };
  return { scale, moveX: limit(moveX, 'width'), moveY: limit(moveY, 'height') };
}

/** The way in which the content has been pulled off the side of its frame, if it has. */
export function swipedOut({ scale, moveX }: Placement, frame: Size) {
  if (moveX > 0) return 'swipedOutRight';
  return moveX + frame.width * scale < frame.width ? 'swipedOutLeft' : undefined;
}

export function limitZoomRatio(scale: number, minScale: number, maxScale: number) {
  return Math.min(maxScale, Math.max(minScale, scale));
}

export function getFitToPageZoomRatio(picture: Size, page: Size, margin: number) {
  const ratioOf = (side: keyof Size) => Math.max(0, page[side] - 2 * margin) / picture[side];
  return Math.min(ratioOf('width'), ratioOf('height'));
}
