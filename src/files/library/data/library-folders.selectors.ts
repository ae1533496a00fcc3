import { Selector, createSelector } from '@ngxs/store';
import { sort } from './entity-list-operators';
import { matchesQuery, withModuleRights } from './file-list-operators';
import { FileManagerLayoutSelectors } from './file-manager-layout.selectors';
import { FileManagerLayoutState } from './file-manager-layout.state';
import { LibraryFilterState } from './library-filter.state';
import { LibraryFoldersState } from './library-folders.state';
import { LibraryPermissionSelectors } from './library-permission.selectors';
import type { Direction, LibraryFilter } from './library.token';
import { NamedEntity } from '~/core/models/named-entity';
import { FileEntryStatus, FileManagerMode } from '~/files/data/files.enums';

const SHARED_ROOT_CRUMB = new NamedEntity({ id: 0, name: 'Shared with me' });

const shownFolders = createSelector(
  [LibraryFoldersState.folders, LibraryFilterState.query, LibraryPermissionSelectors.accessibleMenuOptions],
  (folders, query, rights) => {
    const shown = folders.filter(folder => folder.status !== FileEntryStatus.Deleted && matchesQuery(folder, query));
    return withModuleRights(shown, rights);
  },
);

export class LibraryFoldersSelectors {
  /** In the list's order. */
  static readonly folders = orderedBy(LibraryFilterState.listSort, LibraryFilterState.listDirection);
  /** In the grid's order. */
  static readonly sortedFolders = orderedBy(LibraryFilterState.gridFolderSort, LibraryFilterState.gridFolderDirection);
  static readonly selectedFolderId = LibraryFoldersState.selectedFolderId;

  @Selector([LibraryFoldersState.breadcrumbs, FileManagerLayoutState.fileManagerMode])
  static breadcrumbs(trail: NamedEntity[], mode: FileManagerMode) {
    return mode === FileManagerMode.shared ? [SHARED_ROOT_CRUMB, ...trail] : trail;
  }
}

function orderedBy(field: (filter: LibraryFilter) => string, direction: (filter: LibraryFilter) => Direction) {
  return createSelector(
    [shownFolders, field, direction, FileManagerLayoutSelectors.isRecentFilesLayout],
    (folders, field, direction, isRecent) => (isRecent ? folders : sort({ sort: field, direction })(folders)),
  );
}
