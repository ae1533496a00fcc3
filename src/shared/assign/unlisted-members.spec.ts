import { withUnlistedMembers } from './unlisted-members';
import { Assign } from '~/core/models/assign';

const conversation = { personIds: [1, 2, 3, 8, 9], groupIds: [50] };
const sheet = { userId: 1, listedIds: new Set([2, 3, 4]), groups: [{ id: 50, personIds: [3, 9] }] };

it.each([
  ['keeps strangers when somebody is added', [2, 4], [50], [2, 4, 8, 9]],
  ['does not bring back who was deselected', [], [50], [8, 9]],
  ['lets a stranger go with their group', [2], [], [2, 8]],
  ['names nobody twice', [8], [], [8]],
])('%s', (_, personIds, groupIds, expected) => {
  const result = withUnlistedMembers(new Assign({ personIds, groupIds }), conversation, sheet);
  expect(result).toEqual(new Assign({ personIds: expected, groupIds }));
});

it('keeps a group that had no tile', () => {
  const chosen = new Assign({ personIds: [], groupIds: [] });
  expect(withUnlistedMembers(chosen, { groupIds: [50, 60] }, sheet).groupIds).toEqual([60]);
});
