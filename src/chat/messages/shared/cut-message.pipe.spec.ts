import { CutMessagePipe } from './cut-message.pipe';

const accent = '\u0301';

it.each([
  ['100,000 characters', 'a'.repeat(1e6), `${'a'.repeat(100_000)}…`],
  ['the last complete tag', `${'a'.repeat(99_980)}<a href="/?a=1&amp;b=2">b</a>`, `${'a'.repeat(99_980)}…`],
  ['the last complete entity', `${'a'.repeat(99_997)}&lt;b`, `${'a'.repeat(99_997)}…`],
  ['the last complete emoji', `${'a'.repeat(99_999)}😀`, `${'a'.repeat(99_999)}…`],
  ['thousands of tags', '<b>'.repeat(1e5), `${'<b>'.repeat(4999)}…`],
])('a huge message is cut off after %s, because the whole text could freeze the page', (_, html, shownHtml) => {
  expect(new CutMessagePipe().transform(html)).toBe(shownHtml);
});

it('a message doesn’t show thousands of accents on one letter, which could freeze the page', () => {
  expect(new CutMessagePipe().transform(`e${accent.repeat(5000)}nd`)).toBe(`e${accent.repeat(20)}nd`);
});
