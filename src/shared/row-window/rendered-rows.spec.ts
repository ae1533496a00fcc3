import {
  findScrollAnchorIndexes,
  extendRowRangeToFillView,
  getNextRowRangeToRender,
  findRowPositionAfterUpdate,
  countRowsToFillHeight,
  getRowRangeAroundPosition,
} from './rendered-rows';

const height = 500;
/** Creates the positions of rows that are 100 px high. The first one begins at `top`. */
const createRowBoxes = (top: number, count: number) =>
  Array.from({ length: count }, (_, row) => ({ top: top + 100 * row, bottom: top + 100 * (row + 1) }));

it.each([
  ['in the middle of the list', 500, undefined, { from: 495, to: 520 }],
  ['near the end of the list', 998, undefined, { from: 980, to: 1000 }],
  ['at the start of the list', 0, undefined, { from: 0, to: 20 }],
  ['among rendered rows, which stay', 500, { from: 470, to: 510 }, { from: 470, to: 520 }],
  ['far from the rendered rows, which are removed', 500, { from: 100, to: 150 }, { from: 495, to: 520 }],
])('scrolling to a row also renders the rows around it (%s)', (_, position, rendered, range) => {
  expect(getRowRangeAroundPosition(position, 1000, 20, rendered)).toEqual(range);
});

it.each([
  ['rows of the same height', 10, 5],
  ['a taller row', 96, 3],
  ['rows before the position, because the list ends', 99, 3],
])('countRowsToFillHeight returns how many rows fill the given height (%s)', (_, position, count) => {
  expect(countRowsToFillHeight(height, position, 100, row => (row === 98 ? 300 : 100))).toBe(count);
});

it.each([
  ['no rows if they extend beyond both edges', createRowBoxes(-50, 6), 50, { from: 50, to: 56 }],
  ['rows below if they end exactly at the lower edge', createRowBoxes(-100, 6), 50, { from: 50, to: 60 }],
  ['rows above if the list ends below', createRowBoxes(200, 3), 97, { from: 93, to: 100 }],
  ['no rows above the first one', createRowBoxes(0, 6), 0, { from: 0, to: 6 }],
])('a long list renders more rows until they fill the screen (%s)', (_, rows, from, range) => {
  expect(extendRowRangeToFillView(rows, from, 100, height, 4)).toEqual(range);
});

it.each([
  ['too few rows on both sides', createRowBoxes(-100, 8), 50, { from: 45, to: 63 }],
  ['too few rows, at the start of the list', createRowBoxes(-100, 98), 2, { from: 0, to: 19 }],
  ['enough rows, which stay the same', createRowBoxes(-1900, 40), 50, { from: 50, to: 90 }],
  ['both missing and distant rows', createRowBoxes(-1900, 30), 50, { from: 58, to: 85 }],
  ['rows that are much too far away', createRowBoxes(-3000, 45), 50, { from: 59, to: 95 }],
  ['no row near the view', createRowBoxes(4000, 10), 50, { from: 45, to: 51 }],
])('a long list renders only rows near the visible part (%s)', (_, rows, from, range) => {
  expect(getNextRowRangeToRender(rows, from, 100, height)).toEqual(range);
});

it('a long list renders at most ten new rows at once, and fewer if they are tall', () => {
  const countAddedRows = (rowHeight: number) =>
    50 - getNextRowRangeToRender([{ top: 0, bottom: rowHeight }], 50, 100, height).from;
  expect([400, 100, 10, 0].map(countAddedRows)).toEqual([2, 5, 10, 10]);
});

it('a very tall row stays rendered while its end is near the visible part', () => {
  const rows = [{ top: -9000, bottom: -100 }, ...createRowBoxes(-100, 15)];
  expect(getNextRowRangeToRender(rows, 50, 100, height)).toEqual({ from: 50, to: 66 });
});

it.each([
  [
    'or else a later row, or the row that extends into the view from above',
    createRowBoxes(-150, 9),
    false,
    [2, 3, 4, 5, 6, 1],
  ],
  ['the first item of the whole list only if no other row remains', createRowBoxes(0, 3), true, [1, 2, 0]],
  ['or the row that fills the whole view', [{ top: -100, bottom: 900 }], false, [0]],
])(
  'the first visible row keeps its place on the screen when the list changes (%s)',
  (_, rows, hasFirstItem, anchors) => {
    expect(findScrollAnchorIndexes(rows, height, hasFirstItem)).toEqual(anchors);
  },
);

it.each([
  ['older rows were added', 'abc', 'xyabc', 3],
  ['one neighbour was removed', 'abc', 'bc', 0],
  ['the row was the only one before', 'b', 'abc', 1],
])(
  'to keep its scroll position, a list finds a visible row again after other rows were added or removed (%s)',
  (_, former, list, position) => {
    expect(findRowPositionAfterUpdate('b', [...former], [...list])).toBe(position);
  },
);

it.each([
  ['removed', 'abc', 'ac'],
  ['moved between other rows', 'abc', 'acdb'],
  ['moved away from its only neighbour', 'ab', 'acb'],
])('a list doesn’t scroll to follow a row that was removed or moved (%s)', (_, former, list) => {
  expect(findRowPositionAfterUpdate('b', [...former], [...list])).toBe(-1);
});
