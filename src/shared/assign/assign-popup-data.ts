import type { Type } from '@angular/core';
import type { Observable } from 'rxjs';
import type { Assign } from '~/core/models/assign';
import type { LibraryFileSharing } from '~/core/models/library-file-sharing';
import type { MemberTileModel } from '~/core/models/member-tile-model';
import type { GroupTile } from './group-tile';

export interface AssignPopupData {
  /** The tiles when they are still to come: nothing can be chosen or saved before. */
  later?: Observable<AssignPopupData>;
  /** The assignment that the tiles show. Whoever is in it without a tile stays. */
  shown?: Partial<Assign> | null;
  /** The same for a sheet that gives access levels. */
  shownSharing?: LibraryFileSharing | null;
  /** Whoever is `selected` starts chosen. */
  members?: MemberTileModel[] | null;
  groups?: GroupTile[] | null;
  /** Its groups start chosen; with it, tiles that are `assigned` cannot be tapped. */
  assigned?: Partial<Assign> | null;
  /** Without check marks a chosen person shows the choice of an access level. */
  showCheckMark?: boolean;
  /** Stands beside the search field; on a phone, below it. */
  componentOutlet?: Type<unknown> | null;
  hideFilter?: boolean;
  /** Choices carry an access level, and the sheet answers with a `LibraryFileSharing`. */
  showShareAccess?: boolean;
  /** A key or a finished text. */
  title?: string;
  /** A key; stands above the search. */
  hint?: string;
  /** One person at most. */
  isMultipleChoiceNotAllowed?: boolean;
  isChangeSelectionNotAllowed?: boolean;
  isMobile?: boolean;
}
