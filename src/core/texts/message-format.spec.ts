import { compileMessage } from './message-format';

it.each([
  'Hello {name',
  'Hello name}',
  '{count, plural, one {# day}}',
  '{count, plural, other {# days}',
  '{count, number}',
  'Hello {somebodyElse}',
])('refuses "%s"', text => {
  expect(() => compileMessage(text, 'en')({ name: 'Ada', count: 2 })).toThrow();
});
