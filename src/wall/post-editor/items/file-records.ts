import { FileKind } from '~/core/enums/files';
import type { TagAssignment } from '~/files/data/entry-tag';
import type { FileEntry } from '~/files/data/file-entry';
import type { FileInsertItem } from '~/shared/editor/commands/insert-items';
import { ShortFileSizePipe } from '~/shared/file-icons/short-file-size.pipe';

type CardTexts = Pick<FileInsertItem, 'previewText' | 'downloadText'>;

const archiveTypes = [
  'application/zip',
  'application/octet-stream',
  'application/x-compressed',
  'application/x-compress',
];

/**
 * Icons of file cards. `library_music` and `picture_as_pdf` are names of the icon font, the others are CSS classes.
 */
const icons: Partial<Record<FileKind, string>> = {
  [FileKind.Audio]: 'library_music',
  [FileKind.Pdf]: 'picture_as_pdf',
  [FileKind.Document]: 'doc-icon',
  [FileKind.Spreadsheet]: 'xls-icon',
  [FileKind.Presentation]: 'ppt-icon',
};

export function createFileLink({ source, fileMimeType = '', name }: FileEntry): FileInsertItem {
  // The link opens the file itself instead of its preview.
  return { href: source.replace('Preview', 'Document'), fileMimeType, name };
}

export function createFileCard(file: FileEntry, tags: readonly TagAssignment[], texts: CardTexts): FileInsertItem {
  const { id, name, fileType, fileMimeType = '', fileExtension: extension, fileSize, source: href } = file;
  const ownTags = tags.filter(({ fileSystemEntryId }) => fileSystemEntryId === id);
  return {
    isFileExt: true,
    id,
    name,
    href,
    fileType,
    fileMimeType,
    extension,
    fileIcon: getFileIcon(file),
    fileSize: new ShortFileSizePipe().transform(fileSize),
    fileTags: ownTags.map(tag => tag.name).join(', '),
    ...texts,
  };
}

function getFileIcon({ fileType, fileMimeType = '' }: FileEntry) {
  return archiveTypes.includes(fileMimeType) ? 'zip-icon' : (icons[fileType] ?? 'file-icon');
}
