import { StateToken } from '@ngxs/store';
import type { RosterChange, RosterPerson, SortOptions } from './roster-person';

export interface RosterStateModel {
  /** Everybody in the team, in the order of `sortOptions`, with the unsaved ticks. */
  persons: RosterPerson[];
  /** The row whose card is open. */
  activeGridItem: RosterPerson | null;
  changedPersons: RosterChange[];
  /** The stored ticks, while they are being edited. */
  sourceForChangedPersons: RosterChange[];
  editMode: boolean;
  sortOptions: SortOptions | null;
}

export const ROSTER_STATE = new StateToken<RosterStateModel>('rosterState');
