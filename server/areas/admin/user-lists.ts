import { isFound } from '../../../src/core/helpers/name-search';
import { labelOf, toListEntry } from '../../data/person-records';
import type { Team } from '../../data/teams';
import { everybodyOf, personById, rolesOf, type World } from '../../data/world';
import type { Table } from '../../documents';
import { list, optional, read, whole } from '../../input';
import { readSearch, sorted } from '../../search';

/** A team's people, or without a team the organisation's, as a list's filter narrows and sorts them. */
export function findUsers(world: World, team: Team | null, filter: unknown) {
  const search = readSearch(filter);
  const { roles, statuses } = read(filter, { roles: optional(list(whole)), statuses: optional(list(whole)) });
  const rows = team
    ? everybodyOf(world, team.id).map(member => toListEntry(world, personById(world, member.personId)!, member))
    : world.people.filter(person => !person.isPermanentlyDeleted).map(person => toListEntry(world, person));
  const found = rows
    .filter(({ roleId }) => !roles?.length || roles.includes(roleId!))
    .filter(({ personProgramStatus }) => !statuses?.length || statuses.includes(personProgramStatus!))
    .filter(({ firstName, lastName, email }) => isFound(search.query, `${firstName} ${lastName}`, email))
    .map(row => ({ ...row, statusLabel: labelOf(row.personProgramStatus!) }));
  return sorted(found, search, 'lastName');
}

export function usersTable(world: World, team: Team | null, filter: unknown): Table {
  const roleNames = new Map(rolesOf(world, team?.id ?? null).map(({ id, name }) => [id, name]));
  return {
    title: team ? `Users of ${team.name}` : 'Users',
    columns: ['First name', 'Last name', 'Email', 'Status', ...(team ? ['Role'] : [])],
    rows: findUsers(world, team, filter).map(({ firstName, lastName, email, statusLabel, roleId }) => [
      firstName,
      lastName,
      email,
      statusLabel,
      ...(team ? [roleNames.get(roleId!) ?? 'Owner'] : []),
    ]),
  };
}
