import { framePicture } from './framed-picture';

it.each(['https://a.example/1.png?a=1&copy=2#"', 'https://a.example/"><script>alert(1)</script>'])(
  'holds nothing but the picture at %s',
  address => {
    const frame = framePicture(address, 'cover');
    const { body } = new DOMParser().parseFromString(frame.srcdoc, 'text/html');
    expect([...body.children].map(element => [element.tagName, element.getAttribute('src')])).toEqual([
      ['IMG', address],
    ]);
    expect(frame.getAttribute('sandbox')).toBe('');
  },
);
