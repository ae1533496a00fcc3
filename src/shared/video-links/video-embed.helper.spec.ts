import { VideoEmbedHelper } from './video-embed.helper';
import { BuildConfiguration } from '~/core/build/build-configuration';
import { cleanPostHtml } from '~/core/sanitiser/clean-html';

beforeEach(() => {
  BuildConfiguration.settings = {
    ...BuildConfiguration.settings,
    videoHosts: ['www.video.example', 'vid.example'],
    videoPlayerOrigin: 'https://www.video.example',
    videoPosterOrigin: 'https://stills.example',
  };
});

it.each([
  ['with a query and a fragment', 'https://www.video.example/watch?v=ab-1&t=2#x_y'],
  ['with a port and escaped characters', 'HTTP://Host-1.example:8080/a%20b/~c+d'],
  ['with an IP address', 'http://10.0.0.1/x'],
  ['with a local host', 'http://localhost'],
])('a valid web address is recognised (%s)', (_, text) => {
  expect(VideoEmbedHelper.isURL(text)).toBe(true);
});

it.each([
  ['a dot before the port', 'HTTP://Host-1.example.:8080'],
  ['a hyphen in the top-level domain', 'http://a.b-co'],
  ['a hyphen at the start of a name', 'http://-a.example'],
  ['a hyphen at the end of a name', 'http://a-.example'],
  ['two dots in a row', 'http://a..example'],
  ['a digit at the end of the domain', 'http://a.b1'],
  ['parentheses in the path', 'https://a.example/(x)'],
  ['other text before the address', 'see https://a.example'],
  ['another protocol', 'ftp://a.example'],
  ['no protocol', 'a.example'],
])('an invalid web address is not recognised (%s)', (_, text) => {
  expect(VideoEmbedHelper.isURL(text)).toBe(false);
});

it.each(['a', 'a-', 'a.', '1.', 'a.bc/'])(
  'a very long invalid web address is rejected within a second (repeated "%s")',
  part => {
    const begin = performance.now();
    expect(VideoEmbedHelper.isURL(`http://${part.repeat(100_000)}!`)).toBe(false);
    expect(performance.now() - begin).toBeLessThan(1000);
  },
);

it('the query of a web address is parsed even if a value can’t be decoded', () => {
  expect(VideoEmbedHelper.parseQuery('?a=1&b%20c=%C3%A9&a=2&d&e=100%')).toEqual({
    a: '2',
    'b c': 'é',
    d: '',
    e: '100%',
  });
});

it.each([
  ['a long link', 'https://www.video.example/watch?list=1&v=ab-1', 'https://www.video.example/embed/ab-1'],
  ['a short link', 'https://VID.example/ab-1', 'https://www.video.example/embed/ab-1'],
  ['a path', 'https://vid.example/channel/x%20y', 'https://www.video.example/embed/channel%2Fx%20y'],
])('a link to a video is converted to a player (%s)', (_, link, src) => {
  const embed = VideoEmbedHelper.convertMediaURLToVideoEmbed(link, 'auto', '200');
  expect(embed).toMatchObject({ src, url: link, width: 'auto', height: '200' });
  const page = document.implementation.createHTMLDocument();
  page.body.innerHTML = cleanPostHtml(embed!.code);
  expect(page.querySelector('iframe')?.getAttribute('src')).toBe(src);
  expect(page.querySelector('.wrapper > .video-wrapper')?.getAttribute('style')).toContain(
    'width: auto; height: 200px;',
  );
});

it.each([
  ['a query without a video', 'https://vid.example/ab-1?t=3'],
  ['no path', 'https://vid.example/'],
  ['another host that begins with the same name', 'https://vid.example.evil.example/ab-1'],
  ['an invalid IP address', 'http://999.999.999.999/ab-1'],
])('a link that doesn’t lead to a video remains a link (%s)', (_, link) => {
  const embed = VideoEmbedHelper.convertMediaURLToVideoEmbed(link, 'auto', '200');
  expect(embed).toEqual({ code: link, url: link });
});

it('a text that isn’t a link to a video is not converted to a video player', () => {
  expect(VideoEmbedHelper.convertMediaURLToVideoEmbed('ab-1')).toBeUndefined();
  expect(VideoEmbedHelper.getMediaURLVideoPoster('https://a.example/x')).toBe('https://a.example/x');
  expect(VideoEmbedHelper.getMediaURLVideoEmbed('x')).toBe('x');
});

it('the addresses of the video player and its preview picture are created from a link to the video', () => {
  const link = 'https://vid.example/ab-1';
  expect(VideoEmbedHelper.getMediaURLVideoPoster(link)).toBe('https://stills.example/vi/ab-1/maxresdefault.jpg');
  expect(VideoEmbedHelper.getMediaURLVideoEmbed(link, true)).toBe(
    `https://www.video.example/embed/ab-1?enablejsapi=1&origin=${location.origin}`,
  );
});
