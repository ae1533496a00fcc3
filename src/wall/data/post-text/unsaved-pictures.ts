import { storedMarkup } from './stored-text';
import { parseHtml } from '~/core/helpers/parse-html';
import type { AttachedFile } from '~/core/models/attached-file';

/**
 * For a text that is being written while pictures of its post arrive: with their former addresses, which now lead
 * nowhere, it would take them out again. `former` and `next` are the post's texts before and after the arrival.
 */
export function withArrivedPictures(written: string, former: string, next: string) {
  if (!written.includes('blob:')) return written;
  const [before, after] = [former, next].map(text => picturesOf(parseHtml(text)).map(sourceOf));
  if (before.length !== after.length) return written;
  const content = parseHtml(written);
  for (const image of picturesOf(content)) {
    const source = sourceOf(image);
    if (source.startsWith('blob:') && before.includes(source)) image.setAttribute('src', after[before.indexOf(source)]);
  }
  return storedMarkup(content);
}

/** For a text that outlives its page, and with it the files of the uploads. */
export function withoutUploads(written: string, uploads: readonly AttachedFile[]) {
  const content = parseHtml(written);
  for (const image of picturesOf(content)) {
    if (uploads.some(({ uuid }) => sourceOf(image).endsWith(`/${uuid}`))) image.remove();
  }
  return storedMarkup(content);
}

function picturesOf(content: ParentNode) {
  return [...content.querySelectorAll('img')];
}

function sourceOf(image: Element) {
  return image.getAttribute('src') ?? '';
}
