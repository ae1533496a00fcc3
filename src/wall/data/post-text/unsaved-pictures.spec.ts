import { replaceAddressesOfUploadedPictures, removePendingPictures } from './unsaved-pictures';
import { AttachedFile } from '~/core/models/attached-file';

const createPictures = (...sources: string[]) => sources.map(source => `<img src="${source}">`).join('');
const [first, second, own] = ['blob:http://a.example/1', 'blob:http://a.example/2', 'blob:http://a.example/3'];

it.each([
  ['one of two pictures', createPictures(first, second), createPictures('/a', second)],
  ['picture beside an uploaded one', createPictures('/b', first), createPictures('/c', '/a')],
])(
  'after the upload of a picture, the unsaved text of the post contains the picture’s new address (%s)',
  (_, previousText, nextText) => {
    const updatedText = replaceAddressesOfUploadedPictures(createPictures(second, first, own), previousText, nextText);
    expect(updatedText).toBe(createPictures(second, '/a', own));
  },
);

it('when another user adds a picture to a post, the pictures in the post’s unsaved text stay unchanged', () => {
  const unsavedText = createPictures(second, first, own);
  expect(replaceAddressesOfUploadedPictures(unsavedText, '', createPictures('/a'))).toBe(unsavedText);
});

it('restoring unsaved text after a reload removes pictures that were not uploaded before the reload', () => {
  const uploads = [new AttachedFile({ uuid: '3' })];
  expect(removePendingPictures(`<p>a</p>${createPictures(first, own, '/a')}`, uploads)).toBe(
    `<p>a</p>${createPictures(first, '/a')}`,
  );
});

it('updating the pictures in a text leaves the rest of the text unchanged', () => {
  const written = '<p>Terms & Rules &lt;3</p>';
  expect(replaceAddressesOfUploadedPictures(written, createPictures(first), createPictures('/a'))).toBe(written);
  expect(removePendingPictures(written, [])).toBe(written);
});
