import { writeOnPlugin } from './write-on.plugin';
import { EditorCommands } from '~/shared/editor/commands/editor-commands';
import { openEditor, picture } from '~/testing/editor';

const both = picture('1') + picture('2');

it.each([
  ['the end of a text', '<p>a|</p>', `<p>a</p>${both}<p>b</p>`],
  ['an empty line', '<p>a</p><p>|</p>', `<p>a</p>${both}<p>b</p>`],
  ['the middle of a line', '<p>a|c</p>', `<p>a</p>${both}<p>bc</p>`],
  ['a line before another', '<p>a|</p><p>c</p>', `<p>a</p>${both}<p>bc</p>`],
  ['a list', '<ul><li><p>|</p></li></ul>', `<ul><li><p></p>${both}<p>b</p></li></ul>`],
])('lets one write on after the pictures that came in at %s', (_, html, expected) => {
  const { editor, type } = openEditor(html, [writeOnPlugin()]);
  for (const src of ['1', '2']) editor.run(EditorCommands.image.apply([{ src }]));
  type('b');
  expect(editor.html).toBe(expected);
});
