import { LongPressOverlayPositions, ReactionOverlayPositions } from './overlay-positions';

it.each([
  ['on a tall message', 300, 200, 150, 80, [55, 80]],
  ['at the right edge', 300, 200, 310, 80, [160, 80]],
  ['at the left edge', 300, 200, 10, 80, [-50, 80]],
  ['on a single line', 300, 34, 150, 10, [55, -32]],
  ['on a single line below the toolbar', 120, 34, 150, 10, [55, 32]],
  ['on a message partly hidden by the toolbar', 40, 200, 150, 30, [55, 72]],
])('a long press opens the reaction overlay inside the visible area (%s)', (_case, top, height, x, y, expected) => {
  const [{ offsetX, offsetY }] = LongPressOverlayPositions.getPositions({ left: 50, top, height }, { x, y }, true, 400);
  expect([offsetX, offsetY]).toEqual(expected);
});

it.each([
  ['enough space above it', 300, -32],
  ['little space above it', 130, -18],
  ['its upper end out of view', -400, 512],
])(
  'the reaction overlay opens above its message, but never over the toolbar (message with %s)',
  (_case, top, offset) => {
    expect(ReactionOverlayPositions.getOptimizedYOffset({ left: 0, top, height: 600 })).toBe(offset);
  },
);
