import { type Point, resize } from './media-size';

const [landscape, banner, portrait] = [
  { width: 200, height: 100 },
  { width: 400, height: 40 },
  { width: 200, height: 400 },
];

it.each<[string, typeof landscape, Point, dx: number, dy: number, width: number, height: number]>([
  ['a side outwards', landscape, 'r', 50, 99, 250, 125],
  ['a side inwards', landscape, 'l', 50, 0, 150, 75],
  ['the top upwards', landscape, 't', 99, -50, 300, 150],
  ['the bottom downwards', landscape, 'b', 0, 50, 300, 150],
  ['a corner straight upwards', landscape, 'rt', 0, -50, 300, 150],
  ['a corner upwards, and hardly aside', landscape, 'rt', 1, -50, 300, 150],
  ['a corner aside', landscape, 'lb', -50, 1, 250, 125],
  ['past the width of the text', landscape, 'r', 900, 0, 600, 300],
  ['a banner to its least height', banner, 'r', -399, 0, 300, 30],
  ['a portrait to its least width', portrait, 'r', -199, 0, 90, 180],
  ['past the opposite side', landscape, 'r', -500, 0, 90, 45],
  ['an icon, which may stay small', { width: 24, height: 24 }, 'r', 1, 0, 25, 25],
])('follows the drag of %s', (_, size, point, dx, dy, width, height) => {
  expect(resize(size, point, dx, dy, 600)).toEqual({ width, height });
});
