import { replaceByBox } from './picture-box';
import { replaceElement } from './replace-element';
import { FileUrlHelper } from '~/core/helpers/file-url.helper';
import { framePicture } from '~/core/images/framed-picture';
import { isElsewhere } from '~/core/sanitiser/server-address';

/** Marks the cards of those files of which the server can make a preview. The extensions have their dots. */
export function markPreviews(content: ParentNode, extensions: readonly string[]) {
  for (const button of content.querySelectorAll<HTMLElement>('.file-preview-btn[data-name]')) {
    const extension = button.dataset['name']!.split('.').at(-1);
    if (!extensions.includes(`.${extension}`)) continue;
    button.classList.add('show-preview');
    button.setAttribute('role', 'button');
    button.tabIndex = 0;
  }
}

/** What a click shows whole. */
export const openablePictures = 'img:not(.img-placeholder), .foreign-picture';

/** Lets the keyboard reach what a click shows whole. In a link, or on a file, a picture belongs to that. */
export function markPictures(content: ParentNode, usualName: string) {
  for (const picture of content.querySelectorAll<HTMLElement>(openablePictures)) {
    if (picture.closest('a, .file, .show-preview')) continue;
    picture.setAttribute('role', 'button');
    picture.setAttribute('aria-label', picture.getAttribute('alt') || picture.getAttribute('aria-label') || usualName);
    picture.tabIndex = 0;
  }
}

/** On a phone whose page must not follow a link itself, a file is no link, and no link opens a new window. */
export function disarmLinks(content: ParentNode) {
  for (const file of content.querySelectorAll('.file')) {
    replaceElement(file, 'span', { class: 'module-link file', 'data-href': file.getAttribute('href') });
  }
  for (const link of content.querySelectorAll('[target="_blank" i]')) link.removeAttribute('target');
}

/** What stands far below is fetched when it comes near, and players have a name for screen readers. */
export function loadLazily(content: ParentNode) {
  for (const image of content.querySelectorAll('img')) image.setAttribute('loading', 'lazy');
  for (const video of content.querySelectorAll('video')) video.setAttribute('preload', 'none');
  for (const frame of content.querySelectorAll('iframe')) {
    frame.setAttribute('loading', 'lazy');
    frame.title ||= frame.src;
  }
}

/** Texts name the server's files without its origin, which may be another than the page's. */
export function nameServer(content: ParentNode) {
  for (const element of content.querySelectorAll('[src], [href], [poster]')) {
    for (const name of ['src', 'href', 'poster']) {
      const address = element.getAttribute(name) ?? '';
      const whole = FileUrlHelper.withServerOrigin(address);
      if (whole !== address) element.setAttribute(name, whole);
    }
  }
}

/** Other servers could lead a reader's browser on to a call of ours. The picture's address stays in "data-src". */
export function frameForeignPictures(content: ParentNode) {
  for (const image of content.querySelectorAll('img')) {
    const address = image.getAttribute('src') ?? '';
    if (!isElsewhere(address)) continue;
    const box = replaceByBox(image, 'foreign-picture');
    box.dataset['src'] = address;
    if (image.alt) box.setAttribute('aria-label', image.alt);
    if (image.alt) box.setAttribute('role', 'img');
    box.append(framePicture(address, 'contain'));
  }
}
