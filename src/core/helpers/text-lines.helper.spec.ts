import { TextLinesHelper } from './text-lines.helper';

it.each([
  ['Club website', 'Club website', ''],
  ['exactly fifteen', 'exactly fifteen', ''],
  ['Schedule and results', 'Schedule and', ' results'],
  ['Mannschaftsaufstellung', 'Mannschaftsaufs', 'tellung'],
  [' Mannschaftsaufstellung', ' Mannschaftsauf', 'stellung'],
  ['fifteen letters again', 'fifteen', ' letters again'],
])('splits a long menu label into two lines, at a space if possible ("%s")', (text, firstLine, secondLine) => {
  expect(TextLinesHelper.getTextLines(text, 15)).toEqual([firstLine, secondLine]);
});
