import { createSelector } from '@ngxs/store';
import { PositionsBoardLayoutState } from './positions-board-layout.state';
import { PositionsBoardPermissionSelectors } from '../board/positions-board-permission.selectors';
import { PositionsBoardsState } from '../list/positions-boards.state';
import { AppConstants } from '~/core/build/app-constants';
import { PlatformSelectors } from '~/core/layout/platform.selectors';
import type { CurrentUserSelectors } from '~/core/session/current-user.selectors';
import { DirectoriesState } from '~/shared/directories/data/directories.state';
import type { SortColumn } from '~/shared/directories/data/sort-column';

const isDesktop = createSelector([PlatformSelectors.isMobile], isMobile => !isMobile && !AppConstants.isNative);
const onDesktop = (right: ReturnType<typeof CurrentUserSelectors.can>) =>
  createSelector([right, isDesktop], (hasRight, isDesktop) => hasRight && isDesktop);

export class PositionsBoardLayoutSelectors {
  static readonly headers: readonly SortColumn[] = [
    { name: 'FM.FIELDS.NAME', sortQuery: 'name' },
    { name: 'FM.FIELDS.TYPE', sortQuery: 'type' },
    { name: 'FM.FIELDS.MODIFIED', sortQuery: 'updateTime' },
  ];

  static readonly mode = PositionsBoardLayoutState.mode;
  static readonly canViewAssign = onDesktop(PositionsBoardPermissionSelectors.canViewAssign);
  /** Whoever may make boards sees what changes them in the list. */
  static readonly canEdit = onDesktop(PositionsBoardPermissionSelectors.canCreate);
  static readonly canDelete = onDesktop(PositionsBoardPermissionSelectors.canDelete);
  /** Whether a press on a board opens its editor; the others look at it. */
  static readonly opensEditor = onDesktop(PositionsBoardPermissionSelectors.canEdit);

  /** Whether the page shows its entries and ways, in place of an invitation to make the first board. */
  static readonly canCreate = createSelector(
    [
      PositionsBoardPermissionSelectors.canCreate,
      PositionsBoardsState.positionsBoards,
      DirectoriesState.parentDirectoryId,
    ],
    (canCreate, boards, folderId) => canCreate || boards.length > 0 || !!folderId,
  );

  static readonly positionsBoardHeaders = createSelector([PositionsBoardLayoutSelectors.canEdit], canEdit =>
    canEdit
      ? [...PositionsBoardLayoutSelectors.headers, { name: 'FM.FIELDS.ACTIONS', sortQuery: 'actions' }]
      : PositionsBoardLayoutSelectors.headers,
  );
}
