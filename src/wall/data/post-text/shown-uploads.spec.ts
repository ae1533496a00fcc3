import { showUploads } from './shown-uploads';
import { parseHtml } from '~/core/helpers/parse-html';
import { AttachedFile } from '~/core/models/attached-file';

const now = 1_800_000_000;
beforeEach(() => void vi.useFakeTimers({ now: now * 1000 }));
afterEach(() => void vi.useRealTimers());

const local = (attributes = '') => `<img src="blob:http://a.example/1-2"${attributes}>`;
const uploadOf = (seconds: number) =>
  new AttachedFile({ uuid: '1-2', file: new File([], 'a.png', { lastModified: (now - seconds) * 1000 }) });

/** What stands there, and how long the spinner turns. */
function show(html: string, uploads: AttachedFile[], savedAt: number) {
  const content = parseHtml(html);
  showUploads(content, uploads, savedAt);
  const spinner = content.querySelector<HTMLElement>('.spinner-container');
  return [content.querySelector('img')!.getAttribute('src'), spinner?.getAttribute('style')?.match(/(\d+)s/)?.[1]];
}

const placeholder = 'assets/images/placeholder.png';

it.each([
  ["its sender's page shows it with a spinner", local(), [uploadOf(20)], 0, ['blob:http://a.example/1-2', '40']],
  ['and without one after a minute', local(), [uploadOf(60)], 0, ['blob:http://a.example/1-2', undefined]],
  ['other pages have a placeholder with a spinner', local(), [], now - 50, [placeholder, '10']],
  ['and without one after a minute', local(), [], now - 61, [placeholder, undefined]],
  ['a stored placeholder is on no way', '<img src="a.png" alt="placeholder">', [], now, [placeholder, undefined]],
  [
    'a picture of that name is a picture',
    '<img src="/api/File/Preview/7/" alt="placeholder">',
    [],
    now,
    ['/api/File/Preview/7/', undefined],
  ],
])('%s', (_, html, uploads, savedAt, shown) => {
  expect(show(html, uploads, savedAt)).toEqual(shown);
});

it('takes the place that the picture will have', () => {
  const content = parseHtml(local(' width="300" height="20"'));
  showUploads(content, [], now);
  const box = content.querySelector<HTMLElement>('.img-container')!;
  expect([box.style.width, box.style.aspectRatio]).toEqual(['300px', '300 / 20']);
  expect(box.querySelector('.spinner-container')!.classList).toContain('align');
});
