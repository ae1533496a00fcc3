import { calculateImageSizeData, penWidth } from './drawing-surface';

it.each([
  [100, 50, 410, 205],
  [50, 100, 205, 410],
  [150, 300, 205, 410],
  [205, 100, 420, 205],
  [205, 300, 205, 300],
  [800, 600, 800, 600],
])('a picture of %d × %d px is drawn on at %d × %d', (width, height, ...surface) => {
  expect(Object.values(calculateImageSizeData({ width, height }))).toEqual(surface);
});

it('never draws a line that is too thin to see on a phone', () => {
  expect([0.5, 2, 10].map(penWidth)).toEqual([4, 6, 30]);
});
