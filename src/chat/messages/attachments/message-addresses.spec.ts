import { getSafeLinkAddress, getSafeMediaAddress } from './message-addresses';

const apiCall = '/api/Conversation/LeaveChat?conversationId=1&x=.png';

it.each([
  ['a path', apiCall],
  ['a full address', location.origin + apiCall],
  ['an address with another protocol', `https://${location.host}${apiCall}`],
  ['a path that leaves the folder of files', `/api/File/..${apiCall.slice(4)}`],
])('an image or video in a message isn’t loaded if its address would call the server’s API (%s)', (_case, address) =>
  expect(getSafeMediaAddress(address)).toBeUndefined(),
);

it.each([
  ['an empty text', ''],
  ['a number', 7],
  ['no address', undefined],
])('an image or video without a valid address isn’t loaded (%s)', (_case, address) =>
  expect(getSafeMediaAddress(address)).toBeUndefined(),
);

it.each([
  ['a file on our server', '/api/File/Preview/3', `${location.origin}/api/File/Preview/3`],
  ['an image on another website', 'https://example.org/api/a.png', 'https://example.org/api/a.png'],
])('images and videos in a message load from our server and from other websites (%s)', (_case, address, fullAddress) =>
  expect(getSafeMediaAddress(address)).toBe(fullAddress),
);

it.each([
  ['a website without a protocol', 'example.org/a', 'http://example.org/a'],
  ['a script is treated like a website', 'javascript:alert(1)', 'http://javascript:alert(1)'],
  ['a call of our API is ignored', location.origin + apiCall, undefined],
])('a link in a message can only open a website (%s)', (_case, address, link) =>
  expect(getSafeLinkAddress(address)).toBe(link),
);
