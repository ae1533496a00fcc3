import { createImageIframe } from './image-frame';

it.each([
  ['special characters', 'https://a.example/1.png?a=1&copy=2#"'],
  ['a script', 'https://a.example/"><script>alert(1)</script>'],
])('the URL of an image from another server can’t add HTML to the page (%s)', (_, url) => {
  const frame = createImageIframe(url, 'cover');
  const { body } = new DOMParser().parseFromString(frame.srcdoc, 'text/html');
  expect([...body.children].map(element => [element.tagName, element.getAttribute('src')])).toEqual([['IMG', url]]);
  expect(frame.getAttribute('sandbox')).toBe('');
});
