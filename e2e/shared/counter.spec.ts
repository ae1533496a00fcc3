import { expect, test } from '../workbench';

test('a counter is hidden for 0 and shows "99+" for numbers above 99', async ({ page }) => {
  await page.goto('/#/workbench/counter');
  await expect(page.locator('zel-counter')).toHaveText(['', '1', '42', '99+']);
});
