/** Of the library's top without an id. */
export function foldersPath(folderId?: number | null) {
  return `LibraryFileList/Folders/${folderId}`;
}

export function breadcrumbsPath(folderId: number) {
  return `LibraryFileList/Breadcrumbs/${folderId}`;
}

export const recentFilesPath = 'RecentFile/Files';
export const recentFoldersPath = 'RecentFile/Folders';

/** What the library's page at an address asks for first. Its files have to be searched for. */
export function libraryRequests(section = 'my', id = '') {
  const folderId = Number(id) || undefined;
  if (section === 'recent') return [recentFilesPath, recentFoldersPath];
  if (section !== 'my') return [];
  return [foldersPath(folderId), ...(folderId ? [breadcrumbsPath(folderId)] : [])];
}
