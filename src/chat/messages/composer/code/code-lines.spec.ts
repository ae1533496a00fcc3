import { getLineNumbersWithMarks } from './code-lines';

it.each([
  ['no lines', '', []],
  ['a line and a range', '1, 3-4', [1, 3, 4]],
  ['a reversed range', '3 - 2', [2, 3]],
  ['a range beyond the end', '4-99999999999', [4, 5]],
  ['a word', 'none', []],
])('a code snippet marks the lines whose numbers the user has entered (%s)', (_case, enteredLines, markedLines) => {
  const lines = getLineNumbersWithMarks('a\nb\nc\nd\ne', enteredLines);
  expect(lines.filter(line => line.isMarked).map(line => line.number)).toEqual(markedLines);
});
