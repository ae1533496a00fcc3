import type { Page } from '@playwright/test';

type Happening = () => Promise<unknown>;

/** Milliseconds of script that the page runs while something happens. */
export const scriptTime = (page: Page, happen: Happening) => timeOf('ScriptDuration', page, happen);

/** Milliseconds of all work of the page's main thread: script, styles, layout and layers. */
export const mainThreadTime = (page: Page, happen: Happening) => timeOf('TaskDuration', page, happen);

async function timeOf(work: string, page: Page, happen: Happening) {
  const session = await page.context().newCDPSession(page);
  await session.send('Performance.enable', { timeDomain: 'threadTicks' });
  const spent = async () => {
    const { metrics } = await session.send('Performance.getMetrics');
    return metrics.find(({ name }) => name === work)!.value * 1_000;
  };
  const before = await spent();
  await happen();
  return (await spent()) - before;
}
