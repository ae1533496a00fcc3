import type { Attrs, NodeSpec } from 'prosemirror-model';
import { elementNode } from './element-specs';

export const fileCardNodes: Record<string, NodeSpec> = {
  fileExt: elementNode(
    'div.file-details',
    { class: 'file-details', contenteditable: 'false' },
    {
      content: 'fileInfo fileActions',
      group: 'block',
      atom: true,
      isolating: true,
      draggable: true,
      marks: '',
      parseDOM: [{ tag: 'div.file-details', getAttrs: element => ({ class: element.getAttribute('class') }) }],
    },
  ),
  fileInfo: { ...part('div', 'file-info info', 'fileTitle fileTagsContainer?'), defining: true },
  fileTitle: { ...part('div', 'file-title title', 'fileTitleIcon fileTitleData'), defining: true },
  fileTitleIcon: { ...part('div', 'file-title-icon'), defining: true },
  fileTitleData: part('div', 'file-title-data data', 'fileNameContainer fileSize'),
  fileNameContainer: part('div', 'filename', 'fileName fileExtension'),
  fileName: part('span', 'file-name name'),
  fileExtension: part('span', 'file-extension extension'),
  fileSize: part('div', 'file-size size'),
  fileTagsContainer: part('span', 'file-tags tags', 'fileTagsTitle fileTags'),
  fileTagsTitle: part('span', 'file-tags-title'),
  fileTags: part('span', 'file-tags-text'),
  fileActions: part('div', 'file-actions actions', 'filePreviewBtn fileDownloadBtn'),
  filePreviewBtn: part('div', 'file-preview-btn link', 'text*', {
    'data-id': null,
    'data-name': null,
    'data-content': null,
    'data-mime': null,
  }),
  fileDownloadBtn: part('a', 'file-link link', 'text*', { target: '_blank', href: null, type: null }),
};

/** A part is known by the first of its classes. */
function part(tag: string, classes: string, content = 'text*', defaults: Attrs = {}) {
  const [name] = classes.split(' ');
  return elementNode(`${tag}.${name}`, { class: classes, ...defaults }, { content, marks: '', selectable: false });
}
