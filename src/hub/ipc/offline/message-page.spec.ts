import { type MessagePage, pickPage } from './message-page';

const stored = [18, 20, 19, 9, 10, 11].map(indexNumber => ({ id: indexNumber, indexNumber }));
const all: MessagePage = { after: -Infinity, before: Infinity, limit: Infinity, isNewestFirst: false };

it.each<[string, Partial<MessagePage>, number[]]>([
  ['the last ones', { limit: 2, isNewestFirst: true }, [20, 19]],
  ['those before one', { before: 19, limit: 2, isNewestFirst: true }, [18, 11]],
  ['those after one', { after: 10, limit: 2 }, [11, 18]],
  ['a period', { after: 10, before: 20 }, [11, 18, 19]],
  ['none when none are wanted', { limit: 0 }, []],
])('picks %s', (_, page, expected) => {
  expect(pickPage(stored, { ...all, ...page }).map(({ indexNumber }) => indexNumber)).toEqual(expected);
});
