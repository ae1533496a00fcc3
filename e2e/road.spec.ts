import { expect, openTeam, signIn, test } from './client';

test('a coach signs in, opens a team, stays signed in and logs off', async ({ page }) => {
  await signIn(page, 'coach');
  await openTeam(page, 'North Harbour U17');
  await expect(page).toHaveURL(/#\/zel\/dashboard$/);

  await page.reload();
  await expect(page.getByRole('link', { name: 'Calendar' })).toBeVisible();

  await page.click('#page-header-avatar');
  await page.getByRole('menuitem', { name: 'Log off' }).click();
  await expect(page.locator('#login-email-input')).toBeVisible();
  expect((await page.request.get('/api/Authorization/GetCurrent')).status()).toBe(401);
});
