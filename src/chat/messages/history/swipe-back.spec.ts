import { isSwipeBack } from './swipe-back';

it.each([
  ['long enough', 101, 0, true],
  ['too short', 100, 0, false],
  ['slightly more horizontal than vertical', 150, -149, true],
  ['diagonal', 150, 150, false],
  ['to the left', -200, 0, false],
])(
  'only a horizontal swipe to the right over more than a quarter of the screen navigates back (%s)',
  (_case, x, y, isBack) => {
    expect(isSwipeBack({ x: 200, y: 300 }, { x: 200 + x, y: 300 + y }, 400)).toBe(isBack);
  },
);
