import { compileMessage } from './message-format';

it.each([
  'Hello {name',
  'Hello name}',
  '{count, plural, one {# day}}',
  '{count, plural, other {# days}',
  '{count, number}',
  'Hello {somebodyElse}',
])('a text with an invalid placeholder causes an error (%s)', text => {
  expect(() => compileMessage(text, 'en')({ name: 'Ada', count: 2 })).toThrow();
});
