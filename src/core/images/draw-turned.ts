import { pictureSize } from './picture-size';

/** Gives the canvas the picture's own size, and draws it turned to the right by a multiple of 90 degrees. */
export function drawTurned(canvas: HTMLCanvasElement, image: HTMLImageElement, degrees: number) {
  const { width, height } = pictureSize(image);
  [canvas.width, canvas.height] = degrees % 180 ? [height, width] : [width, height];
  const context = canvas.getContext('2d')!;
  context.translate(canvas.width / 2, canvas.height / 2);
  context.rotate((degrees * Math.PI) / 180);
  context.drawImage(image, -width / 2, -height / 2, width, height);
}
