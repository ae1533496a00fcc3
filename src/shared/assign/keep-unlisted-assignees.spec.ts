import { keepUnlistedAssignees } from './keep-unlisted-assignees';
import { Assign } from '~/core/models/assign';

const conversation = { personIds: [1, 2, 3, 8, 9], groupIds: [50] };
const sheet = { userId: 1, listedIds: new Set([2, 3, 4]), groups: [{ id: 50, personIds: [3, 9] }] };

it.each([
  ['somebody else is added', [2, 4], [50], [2, 4, 8, 9]],
  ['everybody in the list is deselected', [], [50], [8, 9]],
  ['their group is deselected: except for its members', [2], [], [2, 8]],
  ['one of them is selected: without a duplicate', [8], [], [8]],
])(
  'saving an assignment keeps assigned people who weren’t listed in the sheet (%s)',
  (_, personIds, groupIds, expected) => {
    const result = keepUnlistedAssignees(new Assign({ personIds, groupIds }), conversation, sheet);
    expect(result).toEqual(new Assign({ personIds: expected, groupIds }));
  },
);

it('saving an assignment keeps an assigned group that wasn’t listed in the sheet', () => {
  const chosen = new Assign({ personIds: [], groupIds: [] });
  expect(keepUnlistedAssignees(chosen, { groupIds: [50, 60] }, sheet).groupIds).toEqual([60]);
});
