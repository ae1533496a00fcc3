import { type Page, expect, startSession, test } from '../client';

test.beforeEach(({ page }) => startSession(page, 'coach'));

test('the notification panel shows an error, and not “Nothing new”, when its notifications can’t be loaded', async ({
  page,
  controlServer,
}) => {
  await page.routeWebSocket('**/zelhub', () => undefined); // otherwise the notifications would be loaded again when the hub connects
  await controlServer('next', { path: 'Notification/Get', delay: 1500, status: 500, times: 2 });
  await page.goto('/#/zel/dashboard');
  await page.click('#notification-icon-btn');
  const panel = page.getByRole('region', { name: 'Notifications', exact: true });
  await expect(panel.getByRole('progressbar')).toHaveCount(2);
  await expect(panel).not.toContainText('Nothing new');
  await expect(panel.getByRole('alert')).toHaveCount(2);
  await expect(panel).not.toContainText('Nothing new');

  const team = panel.locator('section', { hasText: 'North Harbour U17' });
  await controlServer('next', { path: 'Notification/Get', delay: 1500 });
  await clickTryAgain(team);
  await expect(team.locator('zel-notification-card')).toHaveCount(3);
});

for (const path of ['PersonNotificationSettings/GetList', 'Features/GetByProgramId/*']) {
  test(`the notification settings can be loaded again when a request fails (${path})`, async ({
    page,
    controlServer,
  }) => {
    await page.goto('/#/zel/dashboard');
    await expect(page.locator('notification-icon zel-counter')).toHaveText(/\d/);
    await page.click('#page-header-avatar');
    await controlServer('next', { path, delay: 1500, status: 500 });
    await controlServer('next', { path, delay: 1500 });
    await page.click('#page-header-settings-btn');
    const settings = page.locator('zel-notifications-settings');
    await expect(settings.getByRole('progressbar')).toBeVisible();
    await clickTryAgain(settings);
    await expect(settings.getByRole('switch', { name: 'Calendar' })).toBeVisible();
    await expect(settings.getByRole('progressbar')).toHaveCount(0);
  });
}

async function clickTryAgain(container: ReturnType<Page['locator']>) {
  await container.getByRole('button', { name: 'Try again' }).click();
  await expect(container.getByRole('progressbar')).toBeVisible();
}
