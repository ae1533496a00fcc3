import { FileUrlHelper } from './file-url.helper';

it.each([
  ['/api/File/42/Download', 42],
  ['/api/File/Preview/0/200x200', undefined],
  ['/api/File/Preview/0/12ab/7', 12],
  ['', undefined],
])('finds the file id in "%s"', (url, id) => {
  expect(FileUrlHelper.getFileIdFromUrl(url)).toBe(id);
});

it('builds the address of a photo that nobody has any more', () => {
  expect(FileUrlHelper.getDownloadUrl(0)).toBe('/api/File/0/Download');
  expect(FileUrlHelper.getDownloadUrl()).toBe('/api/File/Download/');
});
