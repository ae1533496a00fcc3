import type { Page } from '@playwright/test';

/** Milliseconds of every task from now on that keeps the page from answering for more than 50 ms. */
export async function watchLongTasks(page: Page) {
  await page.evaluate(() => {
    const tasks: number[] = ((window as any).longTasks = []);
    new PerformanceObserver(list => tasks.push(...list.getEntries().map(({ duration }) => duration))).observe({
      type: 'longtask',
    });
  });
  return (): Promise<number[]> => page.evaluate(() => (window as any).longTasks);
}
