import { expect, test } from '../workbench';

test('filters can be selected and removed by keyboard', async ({ page }) => {
  await page.goto('/#/workbench/filters');
  const filter = page.locator('[data-case="with statuses"]');
  const button = filter.getByRole('button', { name: 'Filters' });
  await button.press('Enter');
  await expect(page.getByRole('menuitemcheckbox').first()).toBeFocused();
  for (const key of ['Space', 'ArrowDown', 'ArrowDown', 'Enter']) await page.keyboard.press(key);
  const ticked = page.getByRole('menuitemcheckbox', { checked: true });
  await expect(ticked).toHaveText(['Active', 'Maya Okafor']);
  await expect(filter.locator('output')).toHaveText('0 Active');

  await page.locator('.cdk-overlay-backdrop').click();
  await expect(ticked).toHaveCount(0);
  await filter.getByRole('button', { name: 'Remove filter: 2 filters' }).press('Enter');
  await expect(filter.locator('output')).toHaveText('');
  await expect(button).toBeFocused();
});
