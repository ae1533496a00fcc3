import { StateToken } from '@ngxs/store';
import type { RosterChange, RosterPerson, SortOptions } from './roster-person';

export interface RosterStateModel {
  /** All members of the team, in the order of `sortOptions`, including unsaved changes. */
  persons: RosterPerson[];
  /** The row whose card is open. */
  activeGridItem: RosterPerson | null;
  changedPersons: RosterChange[];
  /** The saved value of `inRoster` for each row, to undo unsaved changes. Empty unless the roster is being edited. */
  sourceForChangedPersons: RosterChange[];
  editMode: boolean;
  sortOptions: SortOptions | null;
}

export const ROSTER_STATE = new StateToken<RosterStateModel>('rosterState');
