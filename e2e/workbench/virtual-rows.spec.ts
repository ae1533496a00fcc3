import { expect, test } from './workbench';

test('a list with headers scrolls to its very end, whatever stands on a row', async ({ page }) => {
  await page.goto('/#/workbench/virtual-rows');
  for (const count of ['4', '1', '2']) {
    await page.getByRole('button', { name: count, exact: true }).click();
    await expect(page.getByText('Month 1', { exact: true })).toBeVisible();
    await page.getByRole('button', { name: 'To the end' }).click();
    await expect(page.getByText('Event 60.6', { exact: true })).toBeInViewport({ ratio: 0.9 });
    expect(await page.locator('.item').count()).toBeLessThan(80);
    await page.locator('cdk-virtual-scroll-viewport').evaluate(list => list.scrollTo(0, 0));
  }
});
