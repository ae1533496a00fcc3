import { simulatePageTranslation } from '../translating-browser';
import { expect, test } from '../workbench';

test.use({ viewport: { width: 390, height: 844 } });

const shortName = 'Maya Okafor';
const longName = 'Maximiliana Konstantinopolskaya-Featherstonehaugh';

for (const kind of ['a page', 'a translated page']) {
  test(`only truncated names have a tooltip (on ${kind})`, async ({ page }) => {
    if (kind !== 'a page') await simulatePageTranslation(page.context());
    await page.goto('/#/workbench/tile-item');
    const tooltip = page.locator('.mat-mdc-tooltip-surface');
    await page.getByText(longName).hover();
    await expect(tooltip).toHaveText(longName, { ignoreCase: true });
    // The tooltip ignores the pointer, so it disappears when the pointer moves onto it.
    const { x, y } = (await tooltip.boundingBox())!;
    await page.mouse.move(x + 4, y + 4);
    await expect(tooltip).toHaveCount(0);
    await page.getByText(shortName).first().hover();
    await expect(tooltip).toHaveCount(0);
    // Waits for twice the delay after which a tooltip appears.
    await page.waitForTimeout(1000);
    await expect(tooltip).toHaveCount(0);
  });
}
