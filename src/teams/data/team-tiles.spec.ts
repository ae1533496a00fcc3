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

it('a team can be removed only by its owner, and a system team by nobody', () => {
  const removable = findTeamTiles(person, '').teams.filter(tile => tile.canRemove);
  expect(removable.map(({ id }) => id)).toEqual([1]);
  expect(findTeamTiles({ ...person, userId: null }, '').teams.some(tile => tile.canRemove)).toBe(false);
});

it.each([
  ['no search text', '', [1, 2, 3], [4], [2]],
  ['a text in capitals', 'NORTH', [1, 2], [], []],
  ['the second word of a name', 'town', [], [4], [2]],
])(
  'a search on the teams page filters teams, new teams and join requests by name (%s)',
  (_, text, teams, processing, requests) => {
    const tiles = findTeamTiles(person, text);
    const getIds = (items: { id: number }[]) => items.map(({ id }) => id);
    expect([getIds(tiles.teams), getIds(tiles.processing), getIds(tiles.requests)]).toEqual([
      teams,
      processing,
      requests,
    ]);
  },
);
