import { SliderSide, slide } from './slide';

const { left, right } = SliderSide;
const items = [0, 1, 2, 3, 4].map(index => ({ left: 12 + index * 100, right: 112 + index * 100 }));

it.each([
  ['right, to the rest of a partly visible attachment', 0, right, items, 62],
  ['right, to the next attachment', 62, right, items, 162],
  ['right, up to the end', 200, right, items, 257],
  ['left, by one attachment', 162, left, items, 62],
  ['left, up to the start', 62, left, items, 0],
  ['right, to the end if there are no attachments', 0, right, [], 257],
  ['left, to the start if there are no attachments', 257, left, [], 0],
])(
  'the arrow buttons scroll the attachments of a draft by one attachment (%s)',
  (_case, scrollLeft, side, items, expected) => {
    expect(slide({ scrollLeft, maxScrollLeft: 257, viewWidth: 250, items }, side)).toBe(expected);
  },
);
