import { linkAddress, mediaAddress } from './message-addresses';

const call = '/api/Conversation/LeaveChat?conversationId=1&x=.png';

const byOtherScheme = `https://${location.host}${call}`;

it.each([call, location.origin + call, byOtherScheme, `/api/File/..${call.slice(4)}`, '', 7, undefined])(
  'loads nothing from %s',
  address => expect(mediaAddress(address)).toBeUndefined(),
);

it.each([
  ['/api/File/Preview/3', `${location.origin}/api/File/Preview/3`],
  ['https://example.org/api/a.png', 'https://example.org/api/a.png'],
])('loads %s', (address, whole) => expect(mediaAddress(address)).toBe(whole));

it.each([
  ['example.org/a', 'http://example.org/a'],
  ['javascript:alert(1)', 'http://javascript:alert(1)'],
  [location.origin + call, undefined],
])('leads from %s to %s', (address, link) => expect(linkAddress(address)).toBe(link));
