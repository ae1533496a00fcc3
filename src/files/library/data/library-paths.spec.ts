import { LibraryPaths } from './library-paths';

it.each([
  ['valid id', '/zel/library/shared/selectedFile/12?from=mail', 12],
  ['id 0', '/zel/library/shared/selectedFile/0', null],
  ['no number', '/zel/library/shared/selectedFile/x', null],
  ['link to a folder', '/zel/library/shared/12/12', null],
])('the id of a linked library file is the number after “selectedFile” in the URL (%s)', (_, url, id) => {
  expect(LibraryPaths.getFileIdFromUrl(url)).toBe(id);
});
