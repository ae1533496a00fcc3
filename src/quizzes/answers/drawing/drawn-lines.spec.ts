import { type DrawnLine, emptyDrawing, redo, undo, withLine, withoutStored } from './drawn-lines';

const [first, second, third] = ['red', 'green', 'blue'].map((color): DrawnLine => ({ color, width: 4, points: [] }));
const drawnTwice = withLine(withLine(emptyDrawing, first), second);

it.each([
  ['takes lines back, the last one first', undo(undo(drawnTwice)), [], [second, first]],
  ['gives them back in their order', redo(redo(undo(undo(drawnTwice)))), [first, second], []],
  ['forgets them once something else is drawn', withLine(undo(drawnTwice), third), [first, third], []],
  ['keeps a line that came after the stored ones', withoutStored(drawnTwice, [first]), [second], []],
  ['has nothing to take back or to give at its ends', redo(undo(emptyDrawing)), [], []],
])('%s', (_, drawing, lines, undone) => {
  expect(drawing).toEqual({ lines, undone });
});
