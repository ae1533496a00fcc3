import { showPendingPictures } from './shown-uploads';
import { parseHtml } from '~/core/helpers/parse-html';
import { AttachedFile } from '~/core/models/attached-file';

const now = 1_800_000_000;
beforeEach(() => void vi.useFakeTimers({ now: now * 1000 }));
afterEach(() => void vi.useRealTimers());

const createPendingPicture = (attributes = '') => `<img src="blob:http://a.example/1-2"${attributes}>`;
const createUpload = (secondsAgo: number) =>
  new AttachedFile({ uuid: '1-2', file: new File([], 'a.png', { lastModified: (now - secondsAgo) * 1000 }) });

/** Shows a text with one picture. Returns the picture's address, and for how many seconds it has a spinner. */
function showPicture(html: string, uploads: AttachedFile[], savedAt: number) {
  const content = parseHtml(html);
  showPendingPictures(content, uploads, savedAt);
  const spinner = content.querySelector<HTMLElement>('.spinner-container');
  return [content.querySelector('img')!.getAttribute('src'), spinner?.getAttribute('style')?.match(/(\d+)s/)?.[1]];
}

const placeholder = 'assets/images/placeholder.png';

it.each([
  ['author after 20 seconds', [createUpload(20)], 0, ['blob:http://a.example/1-2', '40']],
  ['author after a minute', [createUpload(60)], 0, ['blob:http://a.example/1-2', undefined]],
  ['other user after 50 seconds', [], now - 50, [placeholder, '10']],
  ['other user after a minute', [], now - 61, [placeholder, undefined]],
])('a picture that is being uploaded has a spinner for at most one minute (%s)', (_, uploads, savedAt, expected) => {
  expect(showPicture(createPendingPicture(), uploads, savedAt)).toEqual(expected);
});

it('a picture placeholder that was saved in the text of a post is shown without a spinner', () => {
  expect(showPicture('<img src="a.png" alt="placeholder">', [], now)).toEqual([placeholder, undefined]);
});

it('an uploaded picture is shown even if its alternative text is "placeholder"', () => {
  const html = '<img src="/api/File/Preview/7/" alt="placeholder">';
  expect(showPicture(html, [], now)).toEqual(['/api/File/Preview/7/', undefined]);
});

it('the placeholder of a picture that is being uploaded has the size of the picture', () => {
  const content = parseHtml(createPendingPicture(' width="300" height="20"'));
  showPendingPictures(content, [], now);
  const box = content.querySelector<HTMLElement>('.img-container')!;
  expect([box.style.width, box.style.aspectRatio]).toEqual(['300px', '300 / 20']);
  expect(box.querySelector('.spinner-container')!.classList).toContain('align');
});
