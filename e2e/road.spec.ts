import { expect, openTeam, signIn, startSession, test } from './client';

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

test('a window that one person left open starts anew for the next', async ({ page, turn }) => {
  await startSession(page, 'coach');
  await page.goto('/#/zel/calendar');
  await expect(page.locator('zel main')).toHaveAttribute('aria-busy', 'false');

  await startSession(page, 'player'); // as in another window
  await turn('drop');
  await expect(page).toHaveURL(/#\/manage-teams\/teams$/);
  await expect(page.getByRole('button', { name: 'Regional Select' })).toBeHidden();
});
