import { withListChanges } from './list-changes';

it.each([
  ['keeps who came elsewhere, and who left', [2, 3], [1, 2], [1, 2], [2, 3]],
  ['adds and takes away what was changed here', [1, 2, 3], [1, 2], [2, 4], [2, 3, 4]],
  ['names nobody twice', [1, 4], [1], [1, 4], [1, 4]],
  ['begins with nothing', null, undefined, [4], [4]],
])('%s', (_, stored, opened, chosen, expected) => {
  expect(withListChanges(stored, opened, chosen)).toEqual(expected);
});

it('knows items by their key', () => {
  const guests = (...emails: string[]) => emails.map(email => ({ email }));
  const merged = withListChanges(guests('a', 'b'), guests('a'), guests('c'), ({ email }) => email);
  expect(merged).toEqual(guests('b', 'c'));
});
