import { openLink } from './open-link';

it.each([
  ['https://a.example/x', true],
  ['HTTP://a.example', true],
  ['mailto:a@a.example', true],
  ['tel:+4712345', true],
  ['/#/zel/chat', true],
  ['javascript:alert(1)', false],
  [' java\tscript:alert(1)', false],
  ['data:text/html,x', false],
  ['file:///etc/hosts', false],
  ['intent://x#Intent;end', false],
  ['https://', false],
])('opens %s: %s', (address, opens) => {
  const open = vi.spyOn(window, 'open').mockReturnValue(null);
  openLink(address);
  expect(open).toHaveBeenCalledTimes(opens ? 1 : 0);
  open.mockRestore();
});
