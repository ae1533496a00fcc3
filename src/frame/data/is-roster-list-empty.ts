import type { RosterStateModel } from '~/people/roster/data/roster.token';

/** Whether the roster lists nobody. While it is edited, people who aren't in the roster are listed too. */
export function isRosterListEmpty(roster?: RosterStateModel) {
  if (!roster) return true;
  const { persons, editMode } = roster;
  return editMode ? !persons.length : !persons.some(({ inRoster }) => inRoster);
}
