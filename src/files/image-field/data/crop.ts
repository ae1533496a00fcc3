import { ImagePosition } from './image-uploader.enums';

export interface Size {
  width: number;
  height: number;
}

/** How a picture lies in the crop area. `x` and `y` lead from the area's centre to the picture's, before the zoom. */
export interface Crop {
  x: number;
  y: number;
  imagePosition: ImagePosition;
}

export const untouched: Crop = { x: 0, y: 0, imagePosition: ImagePosition.Default };
export const maxZoom = 50;

const quarterTurn = 1.5708;
const clockwise = [ImagePosition.Default, ImagePosition.Right, ImagePosition.Reverse, ImagePosition.Left];

export const scaleOf = (zoom: number) => 1.1 ** zoom;

/** The smallest at which a picture in the middle of a square area leaves nothing empty. An SVG may have no size. */
export const fillingZoom = ({ width, height }: Size) =>
  width && height ? Math.min(maxZoom, Math.ceil(Math.abs(Math.log(width / height)) / Math.log(1.1))) : 0;

export const angleOf = ({ imagePosition }: Crop) => clockwise.indexOf(imagePosition) * quarterTurn;

/** By so many pixels of the canvas, whatever the zoom and the turn. */
export function panned(crop: Crop, right: number, down: number, zoom: number): Crop {
  return { ...crop, x: crop.x + right / scaleOf(zoom), y: crop.y + down / scaleOf(zoom) };
}

/** A quarter turn about the area's centre: 1 is to the right. */
export function turned({ x, y, imagePosition }: Crop, direction: 1 | -1): Crop {
  const next = clockwise.at((clockwise.indexOf(imagePosition) + direction) % clockwise.length)!;
  return { x: -direction * y, y: direction * x, imagePosition: next };
}

/** Where an untouched picture is drawn: a wide one fills the width, any other the height. An SVG is not centred. */
export function fitted(picture: Size, canvas: Size, isSvg = false) {
  const scale = picture.width > picture.height ? canvas.width / picture.width : canvas.height / picture.height;
  const [width, height] = [picture.width * scale, picture.height * scale];
  const [x, y] = isSvg ? [0, 0] : [(canvas.width - width) / 2, (canvas.height - height) / 2];
  return { x, y, width, height };
}
