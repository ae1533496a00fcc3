import { crossOriginOf } from '~/core/sanitiser/server-address';

export function loadImage(address: string, crossOrigin: string | null = crossOriginOf(address)) {
  return new Promise<HTMLImageElement>((resolve, reject) => {
    const image = new Image();
    image.onload = () => resolve(image);
    image.onerror = () => reject(new Error('Image failed to load'));
    image.crossOrigin = crossOrigin;
    image.src = address;
  });
}
