import { PageTrigger } from './page-trigger';

function createTrigger() {
  const trigger = new PageTrigger();
  return { trigger, scrollTo: (offset: number) => trigger.detectScrollToEnd(offset, 500, 2000) };
}

it('at the end of a table, scrolling down loads more rows, but scrolling back up doesn’t', () => {
  const { scrollTo } = createTrigger();
  const offsets = [0, 1399, 1400, 1400, 1450, 1420, 1450];
  expect(offsets.map(scrollTo)).toEqual([false, false, true, false, true, false, false]);
});

it('after a new search, scrolling down a table loads more rows again', () => {
  const { trigger, scrollTo } = createTrigger();
  scrollTo(1400);
  trigger.forgetLastPosition();
  expect(scrollTo(1400)).toBe(true);
});
