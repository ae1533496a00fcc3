import { PhoneFormatter } from './phone-formatter';

it.each([
  ['80291234567', '+375 (29) 123-4567'],
  ['375291234567', '+375 (29) 123-4567'],
  ['291234567', '+375 (29) 123-4567'],
  ['+375 (29) 123-4567', '+375 (29) 123-4567'],
  ['5551234567', '+1 (555) 123-4567'],
  ['1 555 123 4567', '+1 (555) 123-4567'],
  ['+1 (555) 123-4567', '+1 (555) 123-4567'],
])('mobile numbers of Belarus and North America get a uniform format (%s)', (text, formatted) => {
  expect(PhoneFormatter.mobile(text)).toBe(formatted);
});

it.each([
  ['a number of another country', '+4520123456'],
  ['a number of another country with spaces', '+452 012 3456'],
  ['an unknown operator', '80261234567'],
  ['a number with spaces in unusual places', '80 29 123 45 67'],
  ['a text', 'call me'],
  ['an empty text', ''],
  ['no value', null],
])(
  'a text that isn’t recognised as a mobile number of Belarus or North America stays unchanged (%s)',
  (_case, value) => {
    expect(PhoneFormatter.mobile(value)).toBe(value);
  },
);
