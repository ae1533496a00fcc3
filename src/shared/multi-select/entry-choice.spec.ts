import { type EntryChoice, chooseByClick, chooseByHold, chooseByTap } from './entry-choice';

const entries = ['a', 'b', 'c', 'd', 'e'];
const keys = { ctrlKey: false, metaKey: false, shiftKey: false };
const ctrl = { ...keys, ctrlKey: true };
const meta = { ...keys, metaKey: true };
const shift = { ...keys, shiftKey: true };

/** Letters, and the anchor's position. */
const choice = (chosen: string, anchor?: number): EntryChoice<string> => ({ chosen: [...chosen], anchor });

it.each([
  ['a click', choice('ab', 0), 'd', keys, choice('d', 3)],
  ['a click on the only chosen entry', choice('d', 3), 'd', keys, choice('d', 3)],
  ['Ctrl on the first entry', choice(''), 'd', ctrl, choice('d', 3)],
  ['Ctrl on a further entry', choice('d', 3), 'b', ctrl, choice('db', 3)],
  ['Meta on a chosen entry', choice('db', 3), 'd', meta, choice('b', 3)],
  ['Ctrl before Shift', choice('d', 3), 'b', { ...ctrl, shiftKey: true }, choice('db', 3)],
  ['Shift with nothing chosen', choice('', 1), 'd', shift, choice('d', 3)],
  ['Shift below the anchor', choice('b', 1), 'd', shift, choice('bcd', 1)],
  ['Shift above the anchor', choice('bcd', 1), 'a', shift, choice('ab', 1)],
  ['Shift after "select all"', choice('abcde'), 'c', shift, choice('abc')],
])('%s', (_, before, entry, held, after) => {
  expect(chooseByClick(before, entries, entry, held)).toEqual(after);
});

it.each([
  ['a tap opens while nothing is chosen', chooseByTap, choice(''), null],
  ['a tap adds', chooseByTap, choice('a', 0), choice('ad', 0)],
  ['a tap removes the last one', chooseByTap, choice('d', 3), choice('', 3)],
  ['a long press chooses', chooseByHold, choice(''), choice('d', 3)],
  ['a long press takes the place of a single choice', chooseByHold, choice('a', 0), choice('d', 3)],
  ['a long press leaves several as they are', chooseByHold, choice('ab', 0), null],
])('%s', (_, rule, before, after) => {
  expect(rule(before, entries, 'd')).toEqual(after);
});

it('knows entries again by what the caller compares', () => {
  const rows = [{ id: 1 }, { id: 2 }, { id: 3 }];
  const isSame = (a: { id: number }, b: { id: number }) => a.id === b.id;
  const removed = chooseByClick({ chosen: [{ id: 2 }], anchor: 1 }, rows, { id: 2 }, ctrl, isSame);
  expect(removed.chosen).toEqual([]);
  expect(chooseByClick({ chosen: [{ id: 2 }], anchor: 1 }, rows, { id: 3 }, shift, isSame).chosen).toEqual(
    rows.slice(1),
  );
});
