import { FileExtensionHelper } from './file-extension.helper';

describe('FileExtensionHelper', () => {
  it.each([
    ['archive.tar.gz', 'gz', 'gz'],
    ['photo.', undefined, ''],
    ['photo', undefined, undefined],
  ])('returns the part after the last dot of a file name as the extension ("%s")', (name, byName, byContent) => {
    expect(FileExtensionHelper.getExtensionByFileName(name)).toBe(byName);
    expect(FileExtensionHelper.getExtensionByFileContent(name)).toBe(byContent);
  });

  it.each([
    ['data:image/svg+xml;charset=utf-8,<svg/>', 'svg+xml'],
    ['data:image/png;base64,AAAA', 'png'],
    ['data:image/png', undefined],
    ['blob:https://host.test/png,', undefined],
  ])('returns the subtype in a data URL as the file extension ("%s")', (dataUrl, extension) => {
    expect(FileExtensionHelper.getExtensionByBase64(dataUrl)).toBe(extension);
  });

  it.each([
    ['photo.', 'jpg', 'photo.jpg'],
    ['photo.jpg', '.jpg', 'photo.jpg'],
    ['photo.JPG', 'jpg', 'photo.JPG.jpg'],
    ['photo', '', 'photo'],
    ['', 'jpg', ''],
  ])('adds an extension to a file name that doesn’t have the extension yet ("%s", "%s")', (name, extension, whole) => {
    expect(FileExtensionHelper.ensureFileNameContainsExtension(name, extension)).toBe(whole);
  });
});
