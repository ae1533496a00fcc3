import { calculateImageSizeData, getLineWidth } from './drawing-surface';

it.each([
  [100, 50, 410, 205],
  [50, 100, 205, 410],
  [150, 300, 205, 410],
  [205, 100, 420, 205],
  [205, 300, 205, 300],
  [800, 600, 800, 600],
])(
  'only pictures with a side of less than 205 px are enlarged for drawing (%d × %d px)',
  (width, height, ...surface) => {
    expect(Object.values(calculateImageSizeData({ width, height }))).toEqual(surface);
  },
);

it('lines are drawn wider on large pictures, so that they stay visible on a phone', () => {
  expect([0.5, 2, 10].map(getLineWidth)).toEqual([4, 6, 30]);
});
