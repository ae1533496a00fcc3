import { type CellGrid, entriesBetween, joinSelections } from './rubber-band';

// Tiles of 100 x 100 in rows of three, under a title of 40.
const tiles: CellGrid = {
  left: 0,
  top: 40,
  columns: 3,
  cellWidth: 112,
  cellHeight: 110,
  horizontalGap: 12,
  verticalGap: 10,
};
const rows = { ...tiles, columns: 1, cellWidth: 400, cellHeight: 48, horizontalGap: 0, verticalGap: 0 };
const entries = [...'abcdefg'];

it.each([
  ['from above the first row', tiles, [0, 0, 150, 50], 'ab'],
  ['above the first row only', tiles, [0, 0, 300, 39], ''],
  ['inside one tile', tiles, [10, 50, 30, 70], 'a'],
  ['over two rows', tiles, [10, 50, 130, 160], 'abde'],
  ['upwards and to the left', tiles, [130, 160, 10, 50], 'abde'],
  ['between two rows', tiles, [0, 143, 330, 148], ''],
  ['between two columns', tiles, [103, 45, 110, 300], ''],
  ['from a gap down', tiles, [0, 145, 330, 155], 'def'],
  ['past the last entry', tiles, [150, 270, 900, 900], ''],
  ['over the last entry', tiles, [50, 270, 900, 900], 'g'],
  ['from the bottom edge of a row of a list', rows, [20, 40 + 47, 20, 40 + 50], 'ab'],
])('a rectangle %s', (_, grid, [x1, y1, x2, y2], touched) => {
  expect(entriesBetween({ x: x1, y: y1 }, { x: x2, y: y2 }, entries, grid).join('')).toBe(touched);
});

it('adds to what was chosen before, each entry once and never the entry 0', () => {
  expect(joinSelections([5, 2], [0, 1, 2, 3])).toEqual([5, 2, 1, 3]);
});
