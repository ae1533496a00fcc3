import { withArrivedPictures, withoutUploads } from './unsaved-pictures';
import { AttachedFile } from '~/core/models/attached-file';

const pictures = (...sources: string[]) => sources.map(source => `<img src="${source}">`).join('');
const [first, second, own] = ['blob:http://a.example/1', 'blob:http://a.example/2', 'blob:http://a.example/3'];

it.each([
  [pictures(first, second), pictures('/a', second), pictures(second, '/a', own)],
  [pictures('/b', first), pictures('/c', '/a'), pictures(second, '/a', own)],
  ['', pictures('/a'), pictures(second, first, own)],
])('puts the pictures that have arrived between %s and %s into the text', (former, next, expected) => {
  expect(withArrivedPictures(pictures(second, first, own), former, next)).toBe(expected);
});

it('leaves out pictures whose files are lost with the page, but no one else’s', () => {
  const uploads = [new AttachedFile({ uuid: '3' })];
  expect(withoutUploads(`<p>a</p>${pictures(first, own, '/a')}`, uploads)).toBe(`<p>a</p>${pictures(first, '/a')}`);
});

it('change nothing else in a text that is kept as it will be stored', () => {
  const written = '<p>Terms & Rules &lt;3</p>';
  expect(withArrivedPictures(written, pictures(first), pictures('/a'))).toBe(written);
  expect(withoutUploads(written, [])).toBe(written);
});
