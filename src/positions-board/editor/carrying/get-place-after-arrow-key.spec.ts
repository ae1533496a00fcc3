import { type ListPlace, getPlaceAfterArrowKey } from './get-place-after-arrow-key';

/**
 * The number of other people in each list: the team, a position with two people, a position to which the person can't
 * be moved, and an empty position.
 */
const otherPeopleCounts = [0, 2, null, 0];
const createPlace = (list: number, index = 0): ListPlace => ({ list, index });

it.each([
  ['right, from the team to the first position', 'ArrowRight', createPlace(-1), createPlace(0, 2)],
  ['right, over a position that refuses the person', 'ArrowRight', createPlace(0, 1), createPlace(2)],
  ['right, on the last position', 'ArrowRight', createPlace(2), createPlace(2)],
  ['left, over a position that refuses the person', 'ArrowLeft', createPlace(2), createPlace(0, 2)],
  ['left, from the first position to the team', 'ArrowLeft', createPlace(0, 2), createPlace(-1)],
  ['left, in the team’s list', 'ArrowLeft', createPlace(-1), createPlace(-1)],
  ['up, within a position', 'ArrowUp', createPlace(0, 2), createPlace(0, 1)],
  ['up, at the top of a position', 'ArrowUp', createPlace(0), createPlace(0)],
  ['down, within a position', 'ArrowDown', createPlace(0, 1), createPlace(0, 2)],
  ['down, at the end of a position', 'ArrowDown', createPlace(0, 2), createPlace(0, 2)],
  ['down, in the team’s list', 'ArrowDown', createPlace(-1), createPlace(-1)],
])(
  'an arrow key moves a person within a position of the board, or to the position beside it (%s)',
  (_, key, from, to) => {
    expect(getPlaceAfterArrowKey(key, from, otherPeopleCounts)).toEqual(to);
  },
);

it('the right arrow key doesn’t move a person if no position further right accepts the person', () => {
  expect(getPlaceAfterArrowKey('ArrowRight', createPlace(0), [0, 2, null, null])).toEqual(createPlace(0));
});
