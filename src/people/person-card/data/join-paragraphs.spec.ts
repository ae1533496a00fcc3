import { joinParagraphs } from './join-paragraphs';

const join = (own: string, former: string, theirs: string) =>
  joinParagraphs([...own], [...former], [...theirs]).join('');

it.each([
  ['one corrected, one added', 'aXc', 'abc', 'abcd', 'aXcd'],
  ['one corrected, another added before it', 'abX', 'abc', 'aYbc', 'aYbX'],
  ['neighbours corrected', 'aY', 'ab', 'Xb', 'XY'],
  ['one deleted, its neighbour corrected', 'b', 'ab', 'aX', 'X'],
  ['one corrected, the other way round deleted', 'aXc', 'abc', 'ac', 'aXc'],
  ['one added among others that were all corrected', 'abXcd', 'abcd', 'ABCD', 'ABXCD'],
  ['one of two that are the same', '1-2X', '1-2-', '1-2-3-', '1-2X3-'],
])('keeps each paragraph in its place: %s', (_, own, former, theirs, joint) => {
  expect(join(own, former, theirs)).toBe(joint);
  expect(join(theirs, former, own)).toBe(joint);
});

it.each([
  ['both corrected', 'aXc', 'abc', 'aYc', 'aXYc'],
  ['both added', 'abX', 'ab', 'abY', 'abXY'],
  ['both begun alike', 'ab1X', 'ab', 'ab1Y', 'ab1XY'],
])(
  'keeps what both have written, also when a save without a reply is repeated: %s',
  (_, own, former, theirs, joint) => {
    expect(join(own, former, theirs)).toBe(joint);
    expect(join(own, former, joint)).toBe(joint);
  },
);
