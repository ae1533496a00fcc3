import { expect, startSession, test } from '../client';
import { clickButton } from '../steps';

test('Back asks for confirmation before it closes a sheet with an unsaved selection', async ({ page }) => {
  await startSession(page, 'coach');
  await page.goto('/#/zel/quiz/admin/612');
  await page.getByRole('button', { name: /assigned/ }).click();
  const sheet = page.locator('assign-bottom-sheet');
  const tessa = sheet.getByRole('button', { name: /^Tessa/, pressed: true });
  await sheet.getByRole('button', { name: /^Tessa/ }).click();
  await expect(tessa).toBeVisible();

  await page.goBack();
  await clickButton(page, 'Cancel');
  await expect(page.getByRole('alertdialog')).toHaveCount(0);
  await expect(tessa).toBeVisible();
  await page.goBack();
  await clickButton(page, 'Discard');
  await expect(sheet).toHaveCount(0);
  await expect(page).toHaveURL(/quiz\/admin\/612/);

  await page.goBack();
  await expect(page).toHaveURL('about:blank');
});

test('Back closes the notifications panel before it leaves the teams page', async ({ page }) => {
  await startSession(page, 'coach');
  await page.goto('/#/manage-teams/teams');
  await page.click('#notification-icon-btn');
  const notifications = page.locator('zel-notifications-panel');
  await expect(notifications).toBeVisible();
  await page.goBack();
  await expect(notifications).toBeHidden();
  await expect(page).toHaveURL(/manage-teams/);
});
