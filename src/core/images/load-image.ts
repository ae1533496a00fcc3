import { crossOriginOf, isOfSeparateServer } from '~/core/sanitiser/server-address';

export function loadImage(address: string, crossOrigin: string | null = crossOriginOf(address)) {
  return new Promise<HTMLImageElement>((resolve, reject) => {
    const image = new Image();
    image.onload = () => resolve(image);
    image.onerror = () => reject(new Error('Image failed to load'));
    image.crossOrigin = crossOrigin;
    image.src = address;
  });
}

/** A canvas with the picture can be exported. Fails also where the picture's server doesn't agree to that. */
export function loadReadable(address: string) {
  return isOfSeparateServer(address) ? loadImage(address, 'use-credentials') : loadImage(address);
}
