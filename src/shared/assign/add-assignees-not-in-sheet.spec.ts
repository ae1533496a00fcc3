import { addAssigneesNotInSheet } from './add-assignees-not-in-sheet';
import { Assign } from '~/core/models/assign';

const conversation = { personIds: [1, 2, 3, 8, 9], groupIds: [50] };
const sheet = { userId: 1, listedIds: new Set([2, 3, 4]), groups: [{ id: 50, personIds: [3, 9] }] };

it.each([
  ['somebody else is added', [2, 4], [50], [2, 4, 8, 9]],
  ['everybody in the list is deselected', [], [50], [8, 9]],
  ['their group is deselected: except for its members', [2], [], [2, 8]],
  ['one of them is selected: without a duplicate', [8], [], [8]],
])(
  'people who aren’t listed in the people picker stay assigned after a save (%s)',
  (_, personIds, groupIds, expected) => {
    const result = addAssigneesNotInSheet(new Assign({ personIds, groupIds }), conversation, sheet);
    expect(result).toEqual(new Assign({ personIds: expected, groupIds }));
  },
);

it('a group that isn’t listed in the people picker stays assigned after a save', () => {
  const chosen = new Assign({ personIds: [], groupIds: [] });
  expect(addAssigneesNotInSheet(chosen, { groupIds: [50, 60] }, sheet).groupIds).toEqual([60]);
});
