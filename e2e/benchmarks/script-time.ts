import type { Page } from '@playwright/test';

/** Milliseconds of script that the page runs while something happens. */
export async function scriptTime(page: Page, happen: () => Promise<void>) {
  const session = await page.context().newCDPSession(page);
  await session.send('Performance.enable', { timeDomain: 'threadTicks' });
  const scriptDuration = async () => {
    const { metrics } = await session.send('Performance.getMetrics');
    return metrics.find(({ name }) => name === 'ScriptDuration')!.value * 1_000;
  };
  const before = await scriptDuration();
  await happen();
  return (await scriptDuration()) - before;
}
