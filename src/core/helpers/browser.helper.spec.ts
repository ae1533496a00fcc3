import { BrowserHelper } from './browser.helper';

const mac = 'Mozilla/5.0 (Macintosh; Intel Mac OS X 10_15_7)';
const agents = {
  safari: `${mac} AppleWebKit/605.1.15 (KHTML, like Gecko) Version/17.0 Safari/605.1.15`,
  iPhone: 'Mozilla/5.0 (iPhone; CPU iPhone OS 17_0 like Mac OS X) AppleWebKit/605.1.15 Version/17.0 Safari/604.1',
  chrome: `${mac} AppleWebKit/537.36 (KHTML, like Gecko) Chrome/126.0.0.0 Safari/537.36`,
  edge: `${mac} AppleWebKit/537.36 (KHTML, like Gecko) Chrome/126.0.0.0 Safari/537.36 Edg/126.0.0.0`,
  android: 'Mozilla/5.0 (Linux; Android 14) AppleWebKit/537.36 Chrome/126.0.0.0 Mobile Safari/537.36',
  firefox: 'Mozilla/5.0 (X11; Linux x86_64; rv:128.0) Gecko/20100101 Firefox/128.0',
};
const tests = ['isIos', 'isApple', 'isEdge', 'isFirefox', 'isSafari', 'isIosDevice', 'isTouchDevice'] as const;

it.each([
  ['Safari', agents.safari, 0, ['isApple', 'isSafari']],
  [
    'Safari on an iPad that calls itself a Mac',
    agents.safari,
    5,
    ['isApple', 'isSafari', 'isIosDevice', 'isTouchDevice'],
  ],
  ['Safari on an iPhone', agents.iPhone, 5, ['isIos', 'isApple', 'isSafari', 'isIosDevice', 'isTouchDevice']],
  ['Chrome', agents.chrome, 0, ['isApple']],
  ['Edge', agents.edge, 0, ['isApple', 'isEdge']],
  ['Chrome on Android', agents.android, 5, ['isTouchDevice']],
  ['Firefox', agents.firefox, 0, ['isFirefox']],
])('the browser and the device are detected from the user agent (%s)', (_name, userAgent, maxTouchPoints, expected) => {
  vi.stubGlobal('navigator', { userAgent, maxTouchPoints });
  expect(tests.filter(test => BrowserHelper[test]())).toEqual(expected);
  vi.unstubAllGlobals();
});
