import { calculateImageSizeData } from './drawing-surface';
import { type DrawnLine, paintLines } from './drawn-lines';
import { pictureSize } from '~/core/images/picture-size';
import { pngOf } from '~/core/images/png-of';

/** The picture with the lines in it, as a PNG. */
export function drawnPicture(image: HTMLImageElement, lines: readonly DrawnLine[], penWidth: number) {
  const surface = calculateImageSizeData(pictureSize(image));
  const canvas = Object.assign(document.createElement('canvas'), surface);
  const context = canvas.getContext('2d')!;
  context.drawImage(image, 0, 0, surface.width, surface.height);
  paintLines(context, lines, penWidth);
  return pngOf(canvas);
}
