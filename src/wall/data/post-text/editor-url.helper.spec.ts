import { EditorUrlHelper } from './editor-url.helper';

afterEach(() => history.replaceState(null, '', '/'));

it.each([
  ['/app/#/zel/dashboard', '/app/#/zel/quiz/7'],
  ['/app/', '/app//zel/quiz/7'],
])('leads on %s to %s', (page, link) => {
  history.replaceState(null, '', page);
  expect(EditorUrlHelper.relativeUrl('/zel/quiz/7')).toBe(link);
});

it('finds the parts of a text in their order', () => {
  const text = '<p class="a">1</p><div><b class="b a">2</b></div><p>3</p>';
  expect(EditorUrlHelper.parseContentByClassName(text, 'a').map(part => part.textContent)).toEqual(['1', '2']);
  expect(EditorUrlHelper.parseContentByTagName(text, 'p').map(part => part.textContent)).toEqual(['1', '3']);
});
