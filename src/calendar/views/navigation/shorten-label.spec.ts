import { shortenLabel } from './shorten-label';

it.each([
  ['16 characters', 'Sixteen letters!', 'Sixteen letters!'],
  ['23 characters', 'Dates of the whole club', 'Dates of the who...'],
])('a label with more than 16 characters is cut off (%s)', (_, label, expected) => {
  expect(shortenLabel(label)).toBe(expected);
});
