import { GuidHelper } from './guid.helper';

it('makes a new one each time', () => {
  const guids = Array.from({ length: 100 }, () => GuidHelper.getNew());
  expect(new Set(guids).size).toBe(100);
  expect(guids.every(guid => /^[\da-f]{8}(-[\da-f]{4}){3}-[\da-f]{12}$/.test(guid))).toBe(true);
});
