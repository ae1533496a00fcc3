import { AppConstants } from '~/core/build/app-constants';
import { loadImage } from '~/core/images/load-image';
import { readExifOrientation } from './exif-orientation';

export interface UprightImage {
  blob: Blob;
  width: number;
  height: number;
}

/** Quarter turns to the right that bring an image upright, by its EXIF orientation; mirrored ones stay mirrored. */
const quarterTurns: Partial<Record<number, number>> = { 3: 2, 4: 2, 5: 1, 6: 1, 7: 3, 8: 3 };

/** EXIF stands at the beginning of a file, in a segment of at most 64 kB. */
const longestHeader = 128 * 1024;

/** One pixel wide, two high, and marked as lying on its side. */
const lyingImage =
  'data:image/jpeg;base64,/9j/4QAiRXhpZgAATU0AKgAAAAgAAQESAAMAAAABAAYAAAAAAAD/2wBDAAEBAQEBAQEBAQEBAQEBAQEBAQEBAQEBAQEBAQEBAQEBAQEBAQEBAQEBAQEBAQEBAQEBAQEBAQEBAQEBAQEBAQH/wAALCAACAAEBAREA/8QAFAABAAAAAAAAAAAAAAAAAAAAAP/EABQQAQAAAAAAAAAAAAAAAAAAAAD/2gAIAQEAAD8AP//Z';

let browserTurnsImages: Promise<boolean> | undefined;

/** Turns one picked image upright where the platform doesn't do it. */
export class ImageOrientationHelper {
  async rotate(blob: Blob): Promise<UprightImage> {
    const url = URL.createObjectURL(blob);
    try {
      const image = await loadImage(url);
      const turns = (await isTurnedByPlatform()) ? 0 : await readQuarterTurns(blob);
      return (turns && (await turn(image, turns))) || { blob, width: image.naturalWidth, height: image.naturalHeight };
    } finally {
      URL.revokeObjectURL(url);
    }
  }
}

function isTurnedByPlatform() {
  if (AppConstants.isIOS || AppConstants.isAndroid) return true;
  return (browserTurnsImages ??= loadImage(lyingImage).then(image => image.naturalWidth === 2));
}

async function readQuarterTurns(blob: Blob) {
  const orientation = readExifOrientation(await blob.slice(0, longestHeader).arrayBuffer());
  return quarterTurns[orientation ?? 1] ?? 0;
}

async function turn(image: HTMLImageElement, turns: number): Promise<UprightImage | null> {
  const { naturalWidth: width, naturalHeight: height } = image;
  const canvas = document.createElement('canvas');
  [canvas.width, canvas.height] = turns % 2 ? [height, width] : [width, height];
  const context = canvas.getContext('2d')!;
  context.translate(canvas.width / 2, canvas.height / 2);
  context.rotate((turns * Math.PI) / 2);
  context.drawImage(image, -width / 2, -height / 2);
  const blob = await new Promise<Blob | null>(resolve => canvas.toBlob(resolve, 'image/jpeg', 1));
  return blob && { blob, width: canvas.width, height: canvas.height };
}
