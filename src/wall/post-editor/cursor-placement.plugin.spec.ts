import { createCursorPlacementPlugin } from './cursor-placement.plugin';
import { EditorCommands } from '~/shared/editor/commands/editor-commands';
import { openEditor, picture } from '~/testing/editor';

const bothPictures = picture('1') + picture('2');

it.each([
  ['end of a text', '<p>a|</p>', `<p>a</p>${bothPictures}<p>b</p>`],
  ['empty line', '<p>a</p><p>|</p>', `<p>a</p>${bothPictures}<p>b</p>`],
  ['middle of a line', '<p>a|c</p>', `<p>a</p>${bothPictures}<p>bc</p>`],
  ['end of a line before another', '<p>a|</p><p>c</p>', `<p>a</p>${bothPictures}<p>bc</p>`],
  ['list', '<ul><li><p>|</p></li></ul>', `<ul><li><p></p>${bothPictures}<p>b</p></li></ul>`],
])('inserting pictures into a post places the cursor below them (%s)', (_, html, expected) => {
  const { editor, typeText } = openEditor(html, [createCursorPlacementPlugin()]);
  for (const src of ['1', '2']) editor.runCommand(EditorCommands.image.apply([{ src }]));
  typeText('b');
  expect(editor.html).toBe(expected);
});
