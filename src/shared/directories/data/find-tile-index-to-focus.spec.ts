import { findTileIndexToFocus } from './find-tile-index-to-focus';

/** Positions of four folders in two rows, and of two wider boards in a row below them. */
const places = [0, 10, 20, 0].map((left, index) => ({ left, top: index < 3 ? 0 : 5 }));
places.push({ left: 0, top: 10 }, { left: 14, top: 10 });

it.each([
  ['ArrowRight', 2, 3],
  ['ArrowRight', 5, 5],
  ['ArrowLeft', 3, 2],
  ['ArrowLeft', 0, 0],
  ['ArrowDown', 2, 3],
  ['ArrowDown', 5, 5],
  ['ArrowUp', 5, 3],
  ['ArrowUp', 3, 0],
  ['ArrowUp', 1, 1],
])('an arrow key moves the focus to the nearest tile in its direction (%s on tile %d)', (key, from, to) => {
  expect(findTileIndexToFocus(places, from, key)).toBe(to);
});

it('the End key moves the focus to the last tile', () => {
  expect(findTileIndexToFocus(places, 1, 'End')).toBe(5);
});

it('the Tab key doesn’t move the focus to another tile', () => {
  expect(findTileIndexToFocus(places, 1, 'Tab')).toBeNull();
});
