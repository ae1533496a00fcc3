import { findTeamTiles } from './team-tiles';
import { JoinProgramRequest } from '~/core/models/join-program-request';
import { Program } from '~/core/models/program';

const person = {
  teams: [
    new Program({ id: 1, name: 'North Harbour', ownerId: 7 }),
    new Program({ id: 2, name: 'Northern Stars', ownerId: 7, isSystem: true }),
    new Program({ id: 3, name: 'South End', ownerId: 8 }),
  ],
  processingTeams: [new Program({ id: 4, name: 'New Town' })],
  requests: [
    new JoinProgramRequest({ id: 1, programId: 3, programName: 'South End' }),
    new JoinProgramRequest({ id: 2, programId: 5, programName: 'Old Town' }),
  ],
  userId: 7,
};

it('lets owners remove their teams, but no system team', () => {
  const removable = findTeamTiles(person, '').teams.filter(tile => tile.canRemove);
  expect(removable.map(({ id }) => id)).toEqual([1]);
  expect(findTeamTiles({ ...person, userId: null }, '').teams.some(tile => tile.canRemove)).toBe(false);
});

it.each([
  ['', [1, 2, 3], [4], [2]],
  ['NORTH', [1, 2], [], []],
  ['town', [], [4], [2]],
])('searches "%s" in all three groups', (term, teams, processing, requests) => {
  const tiles = findTeamTiles(person, term);
  const ids = (items: { id: number }[]) => items.map(({ id }) => id);
  expect([ids(tiles.teams), ids(tiles.processing), ids(tiles.requests)]).toEqual([teams, processing, requests]);
});
