import AxeBuilder from '@axe-core/playwright';
import { type Page, expect } from './client';

/** All that a theme can change. */
const colourRules = ['color-contrast', 'link-in-text-block'];

/** Nothing on the page keeps anybody from using it, in either theme. */
export async function expectNoBarriers(page: Page) {
  await settle(page);
  expect(await barriers(checker(page)), 'in the light theme').toEqual([]);
  await page.evaluate(() => document.querySelectorAll('.light-theme').forEach(root => (root.className = 'dark-theme')));
  await settle(page);
  expect(await barriers(checker(page).withRules(colourRules)), 'in the dark theme').toEqual([]);
}

/** What fades has no contrast of its own. */
async function settle(page: Page) {
  await page.evaluate(async () => {
    for (let frame = 0; frame < 2; frame++) await new Promise(requestAnimationFrame);
    const isPassing = ({ effect, playState }: Animation) =>
      playState === 'running' && Number.isFinite(effect?.getComputedTiming().endTime);
    await Promise.allSettled(
      document
        .getAnimations()
        .filter(isPassing)
        .map(({ finished }) => finished),
    );
  });
}

/** The legacy mode spares a second page for each check; it doesn't look into frames of other origins. */
function checker(page: Page) {
  return new AxeBuilder({ page }).setLegacyMode().options({ resultTypes: ['violations'] });
}

/** What the checker calls serious or critical. */
async function barriers(checker: AxeBuilder) {
  const { violations } = await checker.analyze();
  return violations
    .filter(({ impact }) => impact === 'serious' || impact === 'critical')
    .map(({ id, nodes }) => [id, ...nodes.map(({ target }) => target.join(' '))]);
}
