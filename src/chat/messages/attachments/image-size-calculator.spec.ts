import { ImageSizeCalculator } from './image-size-calculator';

const frame = { width: 400, height: 300 };

it.each([
  [100, 50, 100, 50],
  [800, 200, 400, 100],
  [200, 600, 100, 300],
  [800, 800, 300, 300],
  [1000, 333, 400, 133],
  [400, 300, 400, 300],
  [9000, 1, 400, 1],
])(
  'an image is scaled down to fit into its frame, but never enlarged (%i × %i pixels)',
  (width, height, ...expected) => {
    const size = ImageSizeCalculator.calculateSize({ width, height }, frame);
    expect([size.width, size.height]).toEqual(expected);
  },
);

it.each([
  ['no width', { width: 0, height: 100 }],
  ['no height', { width: 100 }],
])('an image of unknown size fills its frame (%s)', (_case, imageSize) => {
  expect(ImageSizeCalculator.calculateSize(imageSize, frame)).toEqual(frame);
});
