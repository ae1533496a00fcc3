import { openLink } from './open-link';

afterEach(() => vi.restoreAllMocks());

it.each(['https://a.example/x', 'HTTP://a.example', 'mailto:a@a.example', 'tel:+4712345', '/#/zel/chat'])(
  'web, mail and phone links are opened (%s)',
  url => {
    const open = vi.spyOn(window, 'open').mockReturnValue(null);
    openLink(url);
    expect(open).toHaveBeenCalledOnce();
  },
);

it.each([
  'javascript:alert(1)',
  ' java\tscript:alert(1)',
  'data:text/html,x',
  'file:///etc/hosts',
  'intent://x#Intent;end',
  'https://',
])('invalid links and links that could run code or open local files aren’t opened ("%s")', url => {
  const open = vi.spyOn(window, 'open').mockReturnValue(null);
  openLink(url);
  expect(open).not.toHaveBeenCalled();
});
