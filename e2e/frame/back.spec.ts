import { expect, startSession, test } from '../client';
import { press } from '../steps';

test('Back closes what lies over a tab’s first page, and takes no choice without a question', async ({ page }) => {
  await startSession(page, 'coach');
  await page.goto('/#/zel/quiz/admin/612');
  await page.getByRole('button', { name: /assigned/ }).click();
  const sheet = page.locator('assign-bottom-sheet');
  const tessa = sheet.getByRole('button', { name: /^Tessa/, pressed: true });
  await sheet.getByRole('button', { name: /^Tessa/ }).click();
  await expect(tessa).toBeVisible();

  await page.goBack();
  await press(page, 'Cancel');
  await expect(page.getByRole('alertdialog')).toHaveCount(0);
  await expect(tessa).toBeVisible();
  await page.goBack();
  await press(page, 'Discard');
  await expect(sheet).toHaveCount(0);
  await expect(page).toHaveURL(/quiz\/admin\/612/);

  await page.goBack();
  await expect(page).toHaveURL('about:blank');
});

test('Back closes a panel before its page, outside the member area as well', async ({ page }) => {
  await startSession(page, 'coach');
  await page.goto('/#/manage-teams/teams');
  await page.click('#notification-icon-btn');
  const notifications = page.locator('zel-notifications-panel');
  await expect(notifications).toBeVisible();
  await page.goBack();
  await expect(notifications).toBeHidden();
  await expect(page).toHaveURL(/manage-teams/);
});
