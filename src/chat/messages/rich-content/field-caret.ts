import { CaretUtils } from '~/core/helpers/caret-utils';

/** The selection, when it lies in the field. */
export function selectionIn(field: HTMLElement) {
  const range = CaretUtils.getSelectionRange();
  return range && field.contains(range.commonAncestorContainer) ? range : null;
}

/** From the last white space to the caret. */
export function wordAtCaret(field: HTMLElement) {
  const caret = selectionIn(field);
  if (!caret?.collapsed || !(caret.endContainer instanceof Text)) return null;
  const { endContainer: node, endOffset: end } = caret;
  let start = end;
  while (start > 0 && /\S/.test(node.data[start - 1])) start--;
  const word = caret.cloneRange();
  word.setStart(node, start);
  return word;
}

/** With a line feed wherever a line begins. */
export function textBefore(field: HTMLElement, { startContainer, startOffset }: Range) {
  const range = new Range();
  range.setStart(field, 0);
  range.setEnd(startContainer, startOffset);
  const before = range.cloneContents();
  before.querySelectorAll('br, div').forEach(line => line.before('\n'));
  return before.textContent;
}

/** Browsers follow the caret only when it moves by a key. */
export function revealCaret(field: HTMLElement, lineHeight: number) {
  const caret = selectionIn(field);
  if (!caret || field.scrollHeight <= field.clientHeight) return;
  const line = caret.getClientRects()[0] ?? elementAt(caret)?.getBoundingClientRect();
  const hidden = line ? line.bottom - field.getBoundingClientRect().bottom : field.scrollHeight;
  if (hidden > 0) field.scrollTop = Math.ceil((field.scrollTop + hidden) / lineHeight) * lineHeight;
}

function elementAt({ endContainer, endOffset }: Range) {
  const node = endContainer.childNodes[endOffset];
  return node instanceof Element ? node : null;
}
