import type { Page } from '@playwright/test';

/**
 * Records all tasks that block the main thread for more than 50 ms. The returned function reads their durations in
 * milliseconds.
 */
export async function startLongTaskRecording(page: Page) {
  await page.evaluate(() => {
    const tasks: number[] = ((window as any).longTasks = []);
    new PerformanceObserver(list => tasks.push(...list.getEntries().map(({ duration }) => duration))).observe({
      type: 'longtask',
    });
  });
  return (): Promise<number[]> => page.evaluate(() => (window as any).longTasks);
}
