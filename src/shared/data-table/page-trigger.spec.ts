import { PageTrigger } from './page-trigger';

function createTrigger() {
  const trigger = new PageTrigger();
  return { trigger, scrollTo: (offset: number) => trigger.shouldLoadMoreRows(offset, 500, 2000) };
}

it('near the end of a table, only scrolling further down loads more rows', () => {
  const { scrollTo } = createTrigger();
  const offsets = [0, 1399, 1400, 1400, 1450, 1420, 1450];
  expect(offsets.map(scrollTo)).toEqual([false, false, true, false, true, false, false]);
});

it('a table loads more rows for a new search even if the user had already scrolled as far before', () => {
  const { trigger, scrollTo } = createTrigger();
  scrollTo(1400);
  trigger.forgetLastPosition();
  expect(scrollTo(1400)).toBe(true);
});
