import { SliderSide, slide } from './slide';

const { left, right } = SliderSide;
const items = [0, 1, 2, 3, 4].map(place => ({ left: 12 + place * 100, right: 112 + place * 100 }));

describe('a step of the attachment strip', () => {
  it.each([
    ['brings a cut item in whole', 0, right, items, 62],
    ['brings the next item after a whole one', 62, right, items, 162],
    ['stops at the end', 200, right, items, 257],
    ['takes the last shown item out', 162, left, items, 62],
    ['stops at the start', 62, left, items, 0],
    ['jumps to the end without items', 0, right, [], 257],
    ['jumps to the start without items', 257, left, [], 0],
  ])('%s', (_name, translate, side, items, expected) => {
    expect(slide({ translate, endOffset: 257, viewWidth: 250, items }, side)).toBe(expected);
  });
});
