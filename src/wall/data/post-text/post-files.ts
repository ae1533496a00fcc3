import { serverFileId } from './server-file-id';
import { FileExtensionHelper } from '~/core/helpers/file-extension.helper';
import { parseHtml } from '~/core/helpers/parse-html';

/** A file to which a post's text links. */
export interface CoachCommentFile {
  id: number;
  /** With its extension. */
  name: string;
  mimeType?: string;
}

/** Each once. Only the server's own files count, whatever a text says of others. */
export function filesIn(text: string) {
  const files = [...parseHtml(text).querySelectorAll('.file-details, .file')].flatMap(
    element => getCoachCommentFile(element) ?? [],
  );
  return [...new Map(files.map(file => [file.id, file])).values()];
}

/** Of a file's card, or of a link to a file. */
export function getCoachCommentFile(element: Element): CoachCommentFile | undefined {
  const isCard = element.matches('.file-details');
  const link = isCard ? element.querySelector('.link:not(.file-preview-btn)') : element;
  const id = link && serverFileId(addressOf(link));
  if (!id) return undefined;
  const name = textOf(isCard ? element.querySelector('.name') : element) ?? '';
  const extension = textOf(element.querySelector('.extension'));
  return {
    id,
    name: FileExtensionHelper.ensureFileNameContainsExtension(name, extension),
    mimeType: link.getAttribute('type') ?? undefined,
  };
}

/** On an iPhone a file is no link, and on Android no page that is linked. */
export function addressOf(link: Element) {
  return link.getAttribute('data-href') ?? link.getAttribute('data-link') ?? link.getAttribute('href');
}

function textOf(element: Element | null) {
  return element?.textContent.trim() || undefined;
}
