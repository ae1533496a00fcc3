import { mergeEditsIntoList } from './merge-edits-into-list';

it.each([
  ['changes of other users', [2, 3], [1, 2], [1, 2], [2, 3]],
  ['changes of this user', [1, 2, 3], [1, 2], [2, 4], [2, 3, 4]],
  ['the same item added by two users', [1, 4], [1], [1, 4], [1, 4]],
  ['an item added to a missing list', null, undefined, [4], [4]],
])('merging the versions of a list keeps the changes of all users (%s)', (_, stored, opened, chosen, expected) => {
  expect(mergeEditsIntoList(stored, opened, chosen)).toEqual(expected);
});

it('merging lists of records compares the records by a key, such as the email address', () => {
  const guests = (...emails: string[]) => emails.map(email => ({ email }));
  const merged = mergeEditsIntoList(guests('a', 'b'), guests('a'), guests('c'), ({ email }) => email);
  expect(merged).toEqual(guests('b', 'c'));
});
