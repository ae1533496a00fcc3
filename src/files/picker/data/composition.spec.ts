import { type CombineCanvasImage, ImageCorner, firstPlace, isDrawable, scaled, selectAt } from './composition';

const { TopLeft, TopRight, BottomLeft, BottomRight } = ImageCorner;
const box = { x: 100, y: 100, width: 200, height: 100 };

function image(more?: Partial<CombineCanvasImage>) {
  return { ...box, isSelected: false, selectedCorner: null, ...more } as CombineCanvasImage;
}

it.each([
  ['at its own size', 50, 80, 50, 80],
  ['fitted into the width', 4000, 1000, 200, 50],
  ['fitted into the height', 1000, 1000, 100, 100],
])('begins %s', (_, width, height, shownWidth, shownHeight) => {
  expect(firstPlace(box, 0, { width, height })).toEqual({ x: 100, y: 100, width: shownWidth, height: shownHeight });
});

it.each([
  [TopLeft, { x: 120, y: 110, width: 180, height: 90 }],
  [TopRight, { x: 100, y: 90, width: 220, height: 110 }],
  [BottomLeft, { x: 120, y: 100, width: 180, height: 90 }],
  [BottomRight, { x: 100, y: 100, width: 220, height: 110 }],
])('keeps the proportions and the opposite corner when corner %i is dragged', (corner, expected) => {
  expect(scaled(box, corner, 20)).toEqual(expected);
});

it('comes back from a drag to the opposite side and past it', () => {
  expect(scaled(box, BottomRight, -200)).toEqual(box);
  const past = scaled(image(), BottomRight, -220);
  expect(isDrawable([past])).toBe(false);
  expect(scaled(past, BottomRight, 220)).toMatchObject(box);
});

it.each([
  ['the upper of two', 160, 150, [100, 150], true, null],
  ['the lower, and raises it', 110, 150, [150, 100], true, null],
  ['a handle before the image under it', 145, 95, [100, 150], true, TopLeft],
  ['a handle', 355, 205, [100, 150], true, BottomRight],
  ['no handle of an image that is not selected', 95, 95, [100, 150], false, null],
])('takes %s', (_, x, y, order, isSelected, selectedCorner) => {
  const images = selectAt([image(), image({ x: 150, isSelected: true })], { x, y });
  expect(images).toMatchObject([
    { x: order[0], isSelected: false },
    { x: order[1], isSelected, selectedCorner },
  ]);
});
