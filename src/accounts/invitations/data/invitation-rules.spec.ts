import { freePicture } from './invitation-rules';

it.each([
  ['/api/File/Preview/7/120/80', '/api/File/Free/7'],
  ['/api/File/Preview/7', '/api/File/Free/7'],
  ['', null],
])('the team’s picture %j shows from %s', (photo, address) => {
  expect(freePicture(photo)).toBe(address);
});
