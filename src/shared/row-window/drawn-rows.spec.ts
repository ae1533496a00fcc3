import { anchorsAmong, fillingStretch, nextStretch, positionIfInPlace, rowsFilling, stretchAt } from './drawn-rows';

const height = 500;
/** Rows of 100 px, the first at `top`. */
const boxes = (top: number, count: number) =>
  Array.from({ length: count }, (_, row) => ({ top: top + 100 * row, bottom: top + 100 * (row + 1) }));

describe('what is drawn to show a place', () => {
  it.each([
    ['a row, with a screenful after it', 500, undefined, { from: 495, to: 520 }],
    ['a row near the end, with a screenful up to the end', 998, undefined, { from: 980, to: 1000 }],
    ['the first row', 0, undefined, { from: 0, to: 20 }],
    ['a drawn row keeps what is drawn', 500, { from: 470, to: 510 }, { from: 470, to: 520 }],
    ['a distant row does not', 500, { from: 100, to: 150 }, { from: 495, to: 520 }],
  ])('%s', (_, position, drawn, stretch) => {
    expect(stretchAt(position, 1000, 20, drawn)).toEqual(stretch);
  });
});

it.each([
  ['from a row on', 10, 5],
  ['with a tall one among them', 96, 3],
  ['back from the end', 99, 3],
])('counts the rows that fill a height %s', (_, position, count) => {
  expect(rowsFilling(height, position, 100, row => (row === 98 ? 300 : 100))).toBe(count);
});

describe('what fills the view', () => {
  it.each([
    ['rows that reach out of it on both sides', boxes(-50, 6), 50, { from: 50, to: 56 }],
    ['rows that end with it may have stopped the scrolling', boxes(-100, 6), 50, { from: 50, to: 60 }],
    ['too few at the end of the list', boxes(200, 3), 97, { from: 93, to: 100 }],
    ['the start of the list', boxes(0, 6), 0, { from: 0, to: 6 }],
  ])('%s', (_, drawn, from, stretch) => {
    expect(fillingStretch(drawn, from, 100, height, 4)).toEqual(stretch);
  });
});

describe('the next step of drawing', () => {
  it.each([
    ['adds on both sides', boxes(-100, 8), 50, { from: 45, to: 63 }],
    ['stops at the ends of the list', boxes(-100, 98), 2, { from: 0, to: 19 }],
    ['changes nothing when there is enough', boxes(-1900, 40), 50, { from: 50, to: 90 }],
    ['drops what is left behind as it adds', boxes(-1900, 30), 50, { from: 58, to: 85 }],
    ['drops what is much too far', boxes(-3000, 45), 50, { from: 59, to: 95 }],
    ['keeps the nearest row when the view has left them all', boxes(4000, 10), 50, { from: 45, to: 51 }],
  ])('%s', (_, drawn, from, stretch) => {
    expect(nextStretch(drawn, from, 100, height)).toEqual(stretch);
  });

  it('adds fewer of tall rows, and never a crowd of low ones', () => {
    const added = (rowHeight: number) => 50 - nextStretch([{ top: 0, bottom: rowHeight }], 50, 100, height).from;
    expect([400, 100, 10, 0].map(added)).toEqual([2, 5, 10, 10]);
  });

  it('keeps a row that is taller than all the room', () => {
    const drawn = [{ top: -9000, bottom: -100 }, ...boxes(-100, 15)];
    expect(nextStretch(drawn, 50, 100, height)).toEqual({ from: 50, to: 66 });
  });
});

describe('anchors', () => {
  it.each([
    ['those that begin in view come before the one that reaches in', boxes(-150, 9), false, [2, 3, 4, 5, 6, 1]],
    ['the first item of all comes last', boxes(0, 3), true, [1, 2, 0]],
    ['a row that fills the view', [{ top: -100, bottom: 900 }], false, [0]],
  ])('%s', (_, drawn, beginsWithFirstItem, anchors) => {
    expect(anchorsAmong(drawn, height, beginsWithFirstItem)).toEqual(anchors);
  });

  it.each([
    ['after a page before it', 'abc', 'xyabc', 3],
    ['with one neighbour gone', 'abc', 'bc', 0],
    ['as the only row', 'b', 'abc', 1],
    ['not when it is gone', 'abc', 'ac', -1],
    ['not when it has moved', 'abc', 'acdb', -1],
    ['not when it has moved from one end to another list’s end', 'ab', 'acb', -1],
  ])('a row is in place %s', (_, former, list, position) => {
    expect(positionIfInPlace('b', [...former], [...list])).toBe(position);
  });
});
