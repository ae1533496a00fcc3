import { toFileCard, toFileLink } from './file-records';
import { FileKind } from '~/core/enums/files';
import { FileEntry } from '~/files/data/file-entry';

const entry = (more: Partial<FileEntry>) =>
  new FileEntry({ id: 7, name: 'a.pdf', fileType: FileKind.Pdf, source: '/api/File/Preview/7', ...more });
const texts = { previewText: 'See', downloadText: 'Get' };

it.each([
  [FileKind.Pdf, 'application/pdf', 'picture_as_pdf'],
  [FileKind.Audio, 'audio/mpeg', 'library_music'],
  [FileKind.Audio, 'application/zip', 'zip-icon'],
  [FileKind.Diagram, undefined, 'file-icon'],
])('the card of a file of kind %s and type %s has the icon %s', (fileType, fileMimeType, icon) => {
  expect(toFileCard(entry({ fileType, fileMimeType }), [], texts).fileIcon).toBe(icon);
});

it('names on a card only the tags of its own file', () => {
  const tag = (fileSystemEntryId: number, name: string) => ({ id: 1, fileSystemTagId: 1, fileSystemEntryId, name });
  expect(toFileCard(entry({}), [tag(7, 'b'), tag(8, 'c'), tag(7, 'd')], texts).fileTags).toBe('b, d');
});

it('links to the document, not to its preview', () => {
  expect(toFileLink(entry({ name: 'Preview' }))).toMatchObject({ href: '/api/File/Document/7', name: 'Preview' });
});
