import { LibraryPaths } from './library-paths';

it.each([
  ['/zel/library/shared/selectedFile/12?from=mail', 12],
  ['/zel/library/shared/selectedFile/0', null],
  ['/zel/library/shared/selectedFile/x', null],
  ['/zel/library/shared/12/12', null],
])('reads from %s the linked entry %s', (url, id) => {
  expect(LibraryPaths.linkedEntryId(url)).toBe(id);
});
