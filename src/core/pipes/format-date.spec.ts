import 'dayjs/locale/ru';
import { formatDate } from './format-date';
import { dateLocale } from '~/core/texts/date-locale';

afterEach(() => dateLocale.set('en'));

it.each([
  ['hh:mm a', '02:05 pm', '14:05'],
  ['h:mm A', '2:05 PM', '14:05'],
  ['ddd, MMM DD, YYYY', 'Tue, Dec 01, 2026', 'вт, 1 дек. 2026'],
  ['dddd, MMMM D, YYYY', 'Tuesday, December 1, 2026', 'вторник, 1 декабря 2026'],
  ['dddd MMMM D', 'Tuesday December 1', 'вторник, 1 декабря'],
  ['ddd, MMMM D', 'Tue, December 1', 'вт, 1 декабря'],
  ['ddd, MMM Do, h:mm A', 'Tue, Dec 1st, 2:05 PM', 'вт, 1 дек., 14:05'],
  ['MM/DD/YY hh:mm a', '12/01/26 02:05 pm', '01.12.26 14:05'],
  ['MM/DD, h:mm a', '12/01, 2:05 pm', '01.12, 14:05'],
  ['M-D-YYYY h:mma', '12-1-2026 2:05pm', '01.12.2026 14:05'],
  ['YYYY-MM-DD HH:mm', '2026-12-01 14:05', '2026-12-01 14:05'],
])('dates are written in the usual form of the selected language (%s: "%s", "%s")', (pattern, english, russian) => {
  const date = new Date(2026, 11, 1, 14, 5);
  expect(formatDate(date, pattern)).toBe(english);
  dateLocale.set('ru');
  expect(formatDate(date, pattern)).toBe(russian);
});
