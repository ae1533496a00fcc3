import { PageTrigger } from './page-trigger';

it('asks for further rows near their end, once for each deeper place, and anew for another list', () => {
  const trigger = new PageTrigger();
  const isReached = (offset: number) => trigger.isReached(offset, 500, 2000);
  expect([0, 1399, 1400, 1400, 1450, 1420, 1450].map(isReached)).toEqual([
    false,
    false,
    true,
    false,
    true,
    false,
    false,
  ]);
  trigger.reset();
  expect(isReached(1400)).toBe(true);
});
