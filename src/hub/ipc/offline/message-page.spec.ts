import { type MessagePage, pickPage } from './message-page';

const stored = [18, 20, 19, 9, 10, 11].map(indexNumber => ({ id: 100 - indexNumber, indexNumber }));

it.each<[string, MessagePage, string, number[]]>([
  ['the last ones', { isNewestFirst: true }, 'maxVisibleMessages=2', [20, 19]],
  ['those before one', { before: 'indexNumber', isNewestFirst: true }, 'indexNumber=19&maxVisibleMessages=2', [18, 11]],
  ['those after one', { after: 'indexNumber' }, 'indexNumber=10&maxVisibleMessages=2', [11, 18]],
  [
    'a period',
    { after: 'fromIndex', before: 'toIndex' },
    'fromIndex=10&toIndex=20&maxVisibleMessages=50',
    [11, 18, 19],
  ],
  ['a period without a limit', { after: 'fromIndex', before: 'toIndex' }, 'fromIndex=9&toIndex=12', [10, 11]],
  ['none before an unnamed one', { before: 'indexNumber' }, 'maxVisibleMessages=50', []],
  ['none when none are wanted', { isNewestFirst: true }, 'maxVisibleMessages=0', []],
])('picks %s', (_, page, query, expected) => {
  const picked = pickPage(stored, page, new URLSearchParams(query));
  expect(picked.map(({ indexNumber }) => indexNumber)).toEqual(expected);
});
