import { FileUrlHelper } from './file-url.helper';

it.each([
  ['/api/File/42/Download', 42],
  ['/api/File/Preview/0/200x200', undefined],
  ['/api/File/Preview/0/12ab/7', 12],
  ['', undefined],
])('finds the file id in the URL of a file, which may also contain an image size ("%s")', (url, id) => {
  expect(FileUrlHelper.getFileIdFromUrl(url)).toBe(id);
});

it('the download URL of a file contains the file id, even if the id is 0', () => {
  expect(FileUrlHelper.getDownloadUrl(0)).toBe('/api/File/0/Download');
  expect(FileUrlHelper.getDownloadUrl()).toBe('/api/File/Download/');
});
