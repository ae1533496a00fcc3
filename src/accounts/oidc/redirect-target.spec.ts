import { redirectTarget } from './redirect-target';

it.each([
  ['/connect/authorize?client=a&scope=b', '/connect/authorize?client=a&scope=b'],
  [`${location.origin}/connect`, '/connect'],
  ['.evil.example', '/.evil.example'],
  ['@evil.example', '/@evil.example'],
  ['//evil.example', null],
  ['/\\evil.example', null],
  ['/\t/evil.example', null],
  [`${location.origin}@evil.example`, null],
  ['javascript:alert(1)', null],
  ['http://', null],
  ['', null],
])('%j leads to %s', (redirectUrl, path) => {
  expect(redirectTarget({ redirectUrl })).toBe(path && location.origin + path);
});

it('loads the page anew for one of its own routes', () => {
  const target = new URL(redirectTarget({ redirectUrl: `${location.pathname}${location.search}#/zel` })!);
  expect(target.hash).toBe('#/zel');
  expect(target.search).not.toBe(location.search);
});
