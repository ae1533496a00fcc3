import type { Page } from '@playwright/test';

/** Milliseconds between each two frames while something happens. At 60 a second a dropped one makes 16.7 into 33.3. */
export async function frameTimes(page: Page, happen: () => Promise<void>): Promise<number[]> {
  await page.evaluate(countFrames);
  await happen();
  return page.evaluate(() => (window as any).frames);
}

function countFrames() {
  const frames: number[] = ((window as any).frames = []);
  let last = performance.now();
  const next = (now: number) => {
    frames.push(now - last);
    last = now;
    requestAnimationFrame(next);
  };
  requestAnimationFrame(next);
}
