import { followPageTranslation } from './page-translation';

type Step = (row: Element, name: Text, rest: Text) => unknown;

const page = document.createElement('main');
const changesAreSeen = () => new Promise(resolve => setTimeout(resolve));

/** As Chrome does it. */
function translate(text: Text, words: string) {
  const translation = document.createElement('font');
  translation.innerHTML = `<font>${words}</font>`;
  text.replaceWith(translation);
}

const translateName: Step = (_, name) => translate(name, 'ANNA');
const rename: Step = (_, name) => (name.data = 'Ben');

beforeAll(() => {
  document.body.append(page);
  followPageTranslation();
});

afterAll(() => page.remove());

it.each<[string, Step[]]>([
  ['whose translation comes late', [rename, translateName]],
  [
    'that was translated with its neighbour',
    [(_, name, rest) => [translate(name, 'ANNA TRAINS'), translate(rest, '')], rename],
  ],
  ['that was translated while put aside', [row => row.remove(), translateName, row => page.append(row), rename]],
  [
    'in whose place a writer has such elements',
    [translateName, row => (row.innerHTML = '<font><font>Ben trains</font></font>')],
  ],
])('shows what is true of a text %s', async (_, steps) => {
  const [row, name, rest] = [document.createElement('p'), new Text('Anna'), new Text(' trains')];
  row.append(name, rest);
  page.replaceChildren(row);
  for (const step of steps) {
    await changesAreSeen();
    step(row, name, rest);
  }
  await changesAreSeen();
  expect(row.textContent).toBe('Ben trains');
});
