import { type RosterChange, RosterPerson, type SortOptions } from './roster-person';
import { sortRows } from '~/shared/table/table-column';

export function sortPersons(persons: RosterPerson[], { column, isAsc }: SortOptions) {
  return [...sortRows(persons, person => person[column], isAsc)];
}

export function withTicks(changes: RosterChange[]) {
  const ticks = new Map(changes.map(({ id, inRoster }) => [id, inRoster]));
  return (persons: readonly RosterPerson[]) =>
    persons.map(row => (ticks.has(row.id) ? new RosterPerson({ ...row, inRoster: ticks.get(row.id) }) : row));
}

/** Lays what was saved of a person over their row. */
export function withPerson({ id: personId, ...fields }: Pick<RosterPerson, 'id' | 'firstName' | 'lastName'>) {
  const name = `${fields.firstName} ${fields.lastName}`;
  return (persons: readonly RosterPerson[]) =>
    persons.map(row => (row.personId === personId ? new RosterPerson({ ...row, ...fields, name }) : row));
}
