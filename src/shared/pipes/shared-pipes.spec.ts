import { ArrayFilterPipe } from './array-filter.pipe';
import { CharacterCounterPipe } from './character-counter.pipe';
import { ContainsFilterPipe } from './contains-filter.pipe';
import { ExcludePipe } from './exclude.pipe';
import { FileSizePipe } from './file-size.pipe';
import { NewlinePipe } from './newline.pipe';
import { OneFieldFilterPipe } from './one-field-filter.pipe';
import { StringFormatPipe } from './string-format.pipe';

const people = [
  { id: 1, fullName: 'John', role: 'Coach' },
  { id: 2, fullName: 'Marjorie', role: '' },
  { id: 3, fullName: 'Ann', role: 'Player' },
];
const joinIds = (found: typeof people) => found.map(({ id }) => id).join('');

it.each([
  ['one field in any letter case', { fullName: 'JO' }, '12'],
  ['one field with an empty text', { fullName: '' }, '123'],
  ['no field', {}, '123'],
  ['two fields', { fullName: 'marj', role: 'coach' }, '12'],
  ['two fields, one with an empty text', { fullName: 'zoe', role: '' }, '13'],
])(
  'the pipe "arrayFilter" keeps items in which at least one field contains its search text (%s)',
  (_, filter, kept) => {
    expect(joinIds(new ArrayFilterPipe().transform(people, filter))).toBe(kept);
  },
);

it('the pipe "containsFilter" keeps only items whose field has one of the given values', () => {
  const contains = new ContainsFilterPipe();
  expect(joinIds(contains.transform(people, true, 'id', new Set([1, '3'])))).toBe('1');
  expect(joinIds(contains.transform(people, true, 'id', null))).toBe('');
  expect(joinIds(contains.transform(people, false, 'id', []))).toBe('123');
});

it('the pipe "exclude" removes items whose field has one of the given values', () => {
  expect(joinIds(new ExcludePipe().transform(people, ['id', [1, '3']]))).toBe('23');
  expect(joinIds(new ExcludePipe().transform(people, null))).toBe('123');
});

it('the pipe "oneFieldFilter" keeps only items whose field has the given value', () => {
  expect(joinIds(new OneFieldFilterPipe().transform(people, 'role', true, ''))).toBe('2');
  expect(joinIds(new OneFieldFilterPipe().transform(people, 'role', false, ''))).toBe('123');
});

it.each([
  ['500 bytes', 500, 0],
  ['0 bytes', null, 0],
  ['1 KB', 1024, 0],
  ['1.5 KB', 1536, 1],
  ['1.00 MB', 1024 ** 2, 2],
  ['2048 PB', 2048 * 1024 ** 5, 0],
  ['-2048 bytes', -2048, 0],
  ['0.00 bytes', 'big', 0],
])('the pipe "fileSize" formats a number of bytes with the largest fitting unit (%s)', (size, bytes, decimals) => {
  expect(new FileSizePipe().transform(bytes, decimals)).toBe(size);
});

it.each([
  ['a phone number', '(555) 123-4567', '***-***-****', '555-123-4567'],
  ['a text shorter than the mask', '12', '(***) *', '(12) '],
  ['a text without letters and digits', '+ -', '***', ''],
  ['an empty text', '', '***', ''],
])(
  'the pipe "stringFormat" fills letters and digits into a pattern such as "***-****" (%s)',
  (_, text, mask, formatted) => {
    expect(new StringFormatPipe().transform(text, mask)).toBe(formatted);
  },
);

it('the pipe "characterCounter" shows the length of a text and the maximum length', () => {
  expect(new CharacterCounterPipe().transform(1234.7, 2000)).toBe('1,234 / 2,000');
  expect(new CharacterCounterPipe().transform(null, 2000)).toBe('0 / 2,000');
});

it('the pipe "newline" replaces every kind of line break with a <br> element', () => {
  expect(new NewlinePipe().transform('a\r\nb\rc\n\nd')).toBe('a<br />b<br />c<br /><br />d');
});
