import { stackColumnsOnPhones } from './stack-columns-on-phones';

const columns = [
  { name: 'first' },
  { name: 'role', below: 'first' },
  { name: 'email', wideOnly: true },
  { name: 'status', below: 'first' },
  { name: 'delete', below: 'row' },
];

it.each([
  ['phone', true, [['first', ['role', 'status']]]],
  ['wide window', false, columns.map(({ name }) => [name, []])],
])('a table shows some columns below each other on phones, but not in wide windows (%s)', (_, isPhone, expected) => {
  const stacks = stackColumnsOnPhones(columns, isPhone);
  expect(stacks.map(({ name, lower }) => [name, lower.map(column => column.name)])).toEqual(expected);
});
