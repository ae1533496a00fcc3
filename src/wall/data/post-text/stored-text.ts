import { EditorUrlHelper } from './editor-url.helper';
import { statedSize } from './stated-size';
import { replaceElement } from './replace-element';
import { AppConstants } from '~/core/build/app-constants';
import { parseHtml } from '~/core/helpers/parse-html';
import { FileService } from '~/core/images/file.service';
import { isElsewhere } from '~/core/sanitiser/server-address';

/** The form in which the server keeps a text: its files by their short addresses, links that open beside the client. */
export function storedText(text: string) {
  const content = parseHtml(text);
  content.querySelectorAll('img').forEach(storePicture);
  content.querySelectorAll('a, .file').forEach(storeLink);
  for (const cell of content.querySelectorAll('[zel-editor-selected-cell]')) {
    cell.removeAttribute('zel-editor-selected-cell');
  }
  return withoutOrigins(storedMarkup(content));
}

/**
 * The addresses of new links come with an "&amp;" too many, so stored texts are decoded twice, and hold a bare "&". One
 * that would make another character of what follows it, as in "?a=1&currency=2", stays written out.
 */
export function storedMarkup(content: Element) {
  return content.innerHTML.replace(/&amp;(?:amp;)?(#?\w*;?)/g, (_, next: string) => {
    const isRead = !!next && parseHtml(`&${next}`).textContent !== `&${next}`;
    return `${isRead ? '&amp;' : '&'}${next}`;
  });
}

function storePicture(image: HTMLImageElement) {
  const { width, height } = statedSize(image);
  const src = storedSource(image.getAttribute('src') ?? '', width, height);
  replaceElement(image, 'img', { src, alt: image.alt, width, height });
}

/** A phone shows its own copy, whose path on the device holds the server's. */
function storedSource(source: string, width?: number, height?: number) {
  const [file] = (!isElsewhere(source) && /\/api\/File\/Preview\/\d+/i.exec(source)) || [];
  return file ? file + FileService.getThumbWeb(source, width, height) : source;
}

function storeLink(link: Element) {
  const [href, type] = [link.getAttribute('href'), link.getAttribute('type')];
  const attributes = link.classList.contains('file')
    ? { class: 'module-link file', href: link.getAttribute('data-href') ?? href, target: '_blank', type }
    : { href, target: '_blank', class: link.getAttribute('class'), type };
  replaceElement(link, 'a', attributes);
}

function withoutOrigins(html: string) {
  return [EditorUrlHelper.absoluteUrl(), AppConstants.appUrl].reduce(
    (text, origin) => text.replaceAll(`${origin}/api/File`, '/api/File'),
    html,
  );
}
