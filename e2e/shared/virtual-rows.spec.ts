import { expect, test } from '../workbench';

test('a list with a heading for each month scrolls exactly to the selected month', async ({ page }) => {
  await page.goto('/#/workbench/virtual-rows');
  const list = page.locator('cdk-virtual-scroll-viewport');
  const month = page.getByText('Month 300', { exact: true });
  for (const count of ['4', '1', '2']) {
    await page.getByRole('button', { name: count, exact: true }).click();
    await expect(page.getByText('Month 1', { exact: true })).toBeVisible();
    await page.getByRole('button', { name: 'To month 300' }).click();
    await expect(month).toBeInViewport();
    expect((await month.boundingBox())!.y).toBeCloseTo((await list.boundingBox())!.y + 1, 0);
    await page.getByRole('button', { name: 'To the end' }).click();
    await expect(page.getByText('Event 400.39', { exact: true })).toBeInViewport({ ratio: 0.9 });
    expect(await page.locator('.item').count()).toBeLessThan(80);
    await list.evaluate(list => list.scrollTo(0, 0));
  }
});
