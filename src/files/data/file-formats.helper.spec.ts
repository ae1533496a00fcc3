import { FileFormatsHelper } from './file-formats.helper';
import { MediaDateGroup } from './files.enums';
import { FileKind } from '~/core/enums/files';
import { FileItem } from '~/core/models/file-item';

const { documentFormats, imageFormats, pdfFormats } = FileFormatsHelper;

it.each([
  ['any kind', undefined, []],
  ['images and PDFs', [FileKind.Pdf, FileKind.Image], [...imageFormats, ...pdfFormats]],
  ['audio files, which count as documents', [FileKind.Audio], documentFormats],
])('a file input accepts the MIME types of the allowed file kinds (%s)', (_, kinds, formats) => {
  expect(FileFormatsHelper.getUploadAccept(kinds)).toBe(['', ...formats].join());
});

it.each([
  ['a text where only images are allowed', 'text/plain', [FileKind.Image], false],
  ['a text where images and documents are allowed', 'text/plain', [FileKind.Image, FileKind.Document], true],
  ['an image where images are allowed', 'image/webp', [FileKind.Image], true],
  ['an image where only documents are allowed', 'image/webp', FileFormatsHelper.documentTypes, false],
  ['a PDF where PDFs are allowed', 'application/x-pdf', [FileKind.Pdf], true],
  ['a PDF where only other documents are allowed', 'application/x-pdf', [FileKind.Document], false],
  ['a file of unknown type where videos are allowed', '', [FileKind.Video], true],
  ['a video where every kind is allowed', 'video/mp4', [], true],
])('an upload is refused if the page doesn’t allow this kind of file (%s)', (_, mime, kinds, isAllowed) => {
  expect(FileFormatsHelper.isAllowedMimeType(mime, kinds)).toBe(isAllowed);
});

it.each([
  ['IMAGE/JPEG', 'jpeg+jpg'],
  ['application/pdf', 'pdf'],
])('a MIME type is converted to a short format name (%s: %s)', (mime, name) => {
  expect(FileFormatsHelper.mimeToName(mime)).toBe(name);
});

it('library files are grouped into today, yesterday, last week, last month and older', () => {
  const today = new Date().setHours(0, 0, 0, 0) / 1000;
  const ages = [0, 1, 3 * 86_400, 20 * 86_400, 40 * 86_400];
  const entries = ages.map((age, id) => new FileItem({ id, changeDate: today - age }));
  const { Today, Yesterday, LastWeek, LastMonth, Older } = MediaDateGroup;
  expect([...FileFormatsHelper.groupLibraryMedia(entries, [{ id: 1 }])]).toMatchObject(
    [Today, Yesterday, LastWeek, LastMonth, Older].map((group, id) => [group, [{ id, isSelected: id === 1 }]]),
  );
});
