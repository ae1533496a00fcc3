import type { RosterStateModel } from '~/people/roster/data/roster.token';

/** While the roster is edited, those who aren't in it are listed too. */
export function isRosterEmpty(roster?: RosterStateModel) {
  return !roster?.persons.some(({ inRoster }) => inRoster || roster.editMode);
}
