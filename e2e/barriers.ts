import type { AxeResults, RunOptions } from 'axe-core';
import { type Page, expect } from './client';

/** Frames hold pictures and other people's players. */
const everything: RunOptions = { resultTypes: ['violations'], iframes: false };

/** All that a theme can change. */
const colours: RunOptions = { ...everything, runOnly: ['color-contrast', 'link-in-text-block'], preload: false };

/** Nothing on the page keeps anybody from using it, in either theme. */
export async function expectNoBarriers(page: Page) {
  await page.addScriptTag({ path: 'node_modules/axe-core/axe.min.js' });
  await settle(page);
  expect(await barriers(page, everything), 'in the light theme').toEqual([]);
  await page.evaluate(() => document.querySelectorAll('.light-theme').forEach(root => (root.className = 'dark-theme')));
  await settle(page);
  expect(await barriers(page, colours), 'in the dark theme').toEqual([]);
}

/** What fades has no contrast of its own. The wave of a press begins to fade only when it has spread. */
async function settle(page: Page) {
  await page.evaluate(async () => {
    const isPassing = ({ effect, playState }: Animation) =>
      playState === 'running' && Number.isFinite(effect?.getComputedTiming().endTime);
    let passing: Animation[];
    do {
      for (let frame = 0; frame < 2; frame++) await new Promise(requestAnimationFrame);
      passing = document.getAnimations().filter(isPassing);
      await Promise.allSettled(passing.map(({ finished }) => finished));
    } while (passing.length);
  });
}

/** What the checker calls serious or critical. */
async function barriers(page: Page, options: RunOptions) {
  const check = (options: RunOptions): Promise<AxeResults> => (window as any).axe.run(options);
  const { violations } = await page.evaluate(check, options);
  return violations
    .filter(({ impact }) => impact === 'serious' || impact === 'critical')
    .map(({ id, nodes }) => [id, ...nodes.map(({ target }) => target.join(' '))]);
}
