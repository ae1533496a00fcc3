import { expect, test } from '../workbench';

test('a counter shows nothing for nothing and stops at 99', async ({ page }) => {
  await page.goto('/#/workbench/counter');
  await expect(page.locator('zel-counter')).toHaveText(['', '1', '42', '99+']);
});
