import { compileTranslation } from './compile-translation';

it.each([
  'Hello {name',
  'Hello name}',
  '{count, plural, one {# day}}',
  '{count, plural, other {# days}',
  '{count, number}',
  'Hello {somebodyElse}',
])('a translation with an invalid placeholder causes an error (%s)', text => {
  expect(() => compileTranslation(text, 'en')({ name: 'Ada', count: 2 })).toThrow();
});
