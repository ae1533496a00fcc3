import { BuildConfiguration } from '~/core/build/build-configuration';

/** The sizes in which the server keeps thumbnails. */
const thumbnailSizes = [42, 100, 140, 294, 500, 750, 1000, 1500, 1920, 2560, 3840, 5120];
const previewPath = /\/api\/file\/preview\/\d+/i;

/** Where to load a picture from: the server's own ones in the smallest thumbnail that fills the given size. */
export function imageAddress(source: string | null | undefined, width = 0, height = 0) {
  if (!source || !/^\/api\//i.test(source)) return source || null;
  const preview = width && height ? previewPath.exec(source)?.[0] : null;
  const path = preview ? `${preview}/${thumbnailSize(width)}/${thumbnailSize(height)}/` : source;
  return BuildConfiguration.serverOrigin + path;
}

function thumbnailSize(size: number) {
  return thumbnailSizes.find(step => step >= size) ?? thumbnailSizes.at(-1);
}
