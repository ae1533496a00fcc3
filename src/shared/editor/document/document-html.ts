import { DOMParser, DOMSerializer, type Node } from 'prosemirror-model';
import { EditorSchema } from './editor-schema';
import { cleanPost } from '~/core/sanitiser/clean-html';

/** Nothing in it loads or runs. */
const inert = document.implementation.createHTMLDocument();

export function readHtml(html: string | null | undefined) {
  return DOMParser.fromSchema(EditorSchema).parse(parseClean(html ?? ''));
}

export function writeHtml(doc: Node) {
  const holder = inert.createElement('div');
  DOMSerializer.fromSchema(EditorSchema).serializeFragment(doc.content, { document: inert }, holder);
  return holder.innerHTML;
}

/** For what is pasted or dropped. */
export function cleanForeignHtml(html: string) {
  const holder = parseClean(html);
  for (const element of holder.querySelectorAll<HTMLElement>('[data-pm-slice]')) {
    element.dataset['pmSlice'] = withoutAttributes(element.dataset['pmSlice']!);
  }
  return holder.innerHTML;
}

function parseClean(html: string) {
  const holder = inert.createElement('div');
  holder.innerHTML = cleanPost(html);
  return holder;
}

/** The engine notes in a copy which nodes stood around it, and would build them with any attributes named there. */
function withoutAttributes(note: string) {
  const [, depths, around] = /^(\d+ \d+) (.*)/.exec(note) ?? [];
  try {
    return `${depths} ${JSON.stringify(JSON.parse(around).map((entry: unknown, index: number) => (index % 2 ? null : entry)))}`;
  } catch {
    return '';
  }
}
