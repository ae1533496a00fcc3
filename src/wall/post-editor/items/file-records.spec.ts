import { createFileCard, createFileLink } from './file-records';
import { FileKind } from '~/core/enums/files';
import { FileEntry } from '~/files/data/file-entry';

const createFileEntry = (fields: Partial<FileEntry>) =>
  new FileEntry({ id: 7, name: 'a.pdf', fileType: FileKind.Pdf, source: '/api/File/Preview/7', ...fields });
const texts = { previewText: 'See', downloadText: 'Get' };

it.each([
  ['PDF file', FileKind.Pdf, 'application/pdf', 'picture_as_pdf'],
  ['audio file', FileKind.Audio, 'audio/mpeg', 'library_music'],
  ['archive', FileKind.Audio, 'application/zip', 'zip-icon'],
  ['file of another type', FileKind.Diagram, undefined, 'file-icon'],
])('a file card shows the icon for the type of its file (%s)', (_, fileType, fileMimeType, icon) => {
  expect(createFileCard(createFileEntry({ fileType, fileMimeType }), [], texts).fileIcon).toBe(icon);
});

it('a file card lists only the tags of its own file', () => {
  const createTag = (fileSystemEntryId: number, name: string) => ({
    id: 1,
    fileSystemTagId: 1,
    fileSystemEntryId,
    name,
  });
  expect(
    createFileCard(createFileEntry({}), [createTag(7, 'b'), createTag(8, 'c'), createTag(7, 'd')], texts).fileTags,
  ).toBe('b, d');
});

it('a file link opens the document instead of its preview', () => {
  expect(createFileLink(createFileEntry({ name: 'Preview' }))).toMatchObject({
    href: '/api/File/Document/7',
    name: 'Preview',
  });
});
