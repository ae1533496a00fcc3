import { FileKind } from '~/core/enums/files';

/** Icons by kind of file; the other kinds have a picture of their own. */
export const FileTypeIconConstants: Readonly<Partial<Record<FileKind, string>>> = {
  [FileKind.Other]: 'insert_drive_file',
  [FileKind.Image]: 'photo',
  [FileKind.Video]: 'videocam',
  [FileKind.Audio]: 'library_music',
  [FileKind.Pdf]: 'picture_as_pdf',
  [FileKind.Directory]: 'folder',
  [FileKind.Diagram]: 'insert_drive_file',
};
