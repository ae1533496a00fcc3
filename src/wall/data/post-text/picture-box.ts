import { statedSize } from './stated-size';

/** Puts a box in the picture's place, which is as large as the picture is said to be. */
export function replaceByBox(image: Element, className: string) {
  const { width, height } = statedSize(image);
  const box = image.ownerDocument.createElement('div');
  box.className = className;
  if (width) box.style.width = `${width}px`;
  if (width && height) box.style.aspectRatio = `${width} / ${height}`;
  image.replaceWith(box);
  return box;
}
