import AxeBuilder from '@axe-core/playwright';
import { type Page, expect } from './client';

/** Nothing on the page keeps anybody from using it, in either theme. */
export async function expectNoBarriers(page: Page) {
  expect(await barriers(page), 'in the light theme').toEqual([]);
  await page.evaluate(() => document.querySelectorAll('.light-theme').forEach(root => (root.className = 'dark-theme')));
  expect(await barriers(page), 'in the dark theme').toEqual([]);
}

/** What the checker calls serious or critical. */
async function barriers(page: Page) {
  const { violations } = await new AxeBuilder({ page }).analyze();
  return violations
    .filter(({ impact }) => impact === 'serious' || impact === 'critical')
    .map(({ id, nodes }) => [id, ...nodes.map(({ target }) => target.join(' '))]);
}
