import { FileExtensionPipe } from './file-extension.pipe';
import { FileIconPipe } from './file-icon.pipe';
import { ShortFileSizePipe } from './short-file-size.pipe';
import { FileKind } from '~/core/enums/files';

it.each([
  ['.tar.gz', FileKind.Document, '.tar.gz', 'unarchive'],
  ['.MP4', FileKind.Video, '.MP4', 'slideshow'],
  ['.zip, but of the kind "other"', FileKind.Other, '.zip', 'insert_drive_file'],
  ['.zip, but without a kind', undefined, '.zip', 'insert_drive_file'],
  ['extension without a dot', FileKind.Document, 'txt', 'insert_drive_file'],
  ['no extension', FileKind.Image, undefined, 'insert_drive_file'],
  ['folder', FileKind.Directory, '.zip', 'folder'],
])(
  'a file list shows an icon for the extension of a file, or a default icon (%s)',
  (_, fileType, fileExtension, icon) => {
    expect(new FileIconPipe().transform({ fileType, fileExtension })).toBe(icon);
  },
);

it.each([
  ['report.final.pdf', 'pdf'],
  ['report', null],
  ['report.', ''],
  ['', null],
  [undefined, null],
])('the extension of a file is the part of its name after the last dot ("%s")', (name, extension) => {
  expect(new FileExtensionPipe().transform(name)).toBe(extension);
});

it.each([
  [undefined, '-'],
  [0, '-'],
  [500, '0 KB'],
  [600, '1 KB'],
  [1_000_000, '977 KB'],
  [1_023_999, '1 MB'],
  [1_536_000, '2 MB'],
  [5_000_000_000, '4883 MB'],
])('the size of a file is shown in whole KB or MB (%s bytes: %s)', (bytes, size) => {
  expect(new ShortFileSizePipe().transform(bytes)).toBe(size);
});
