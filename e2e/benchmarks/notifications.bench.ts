import { startServer } from '../../server/server';
import { expect, startSession, test as base } from '../client';
import { scriptTime } from './script-time';

/** With 500 notifications in ten teams. */
const test = base.extend<object, { origin: string }>({
  origin: [
    async ({}, use) => {
      const app = await startServer({ port: 0, client: process.env['CLIENT'] ?? 'dist', size: 'large' });
      await use(app.listeningOrigin);
      await app.close();
    },
    { scope: 'worker' },
  ],
});

test('the notifications open in less than 100 ms of script', async ({ page }) => {
  await startSession(page, 'coach');
  await page.goto('/#/zel/dashboard', { waitUntil: 'networkidle' });
  const panel = page.getByRole('region', { name: 'Notifications', exact: true });
  const times = [];
  for (let opening = 0; opening < 5; opening++) {
    const open = async () => {
      await page.click('#notification-icon-btn');
      await expect(panel).toBeVisible();
    };
    times.push(await scriptTime(page, open));
    await expect(panel.locator('zel-notification-card')).not.toHaveCount(0);
    await panel.getByRole('button', { name: 'Back' }).click();
    await expect(panel).toBeHidden();
  }
  console.log('Opening the notifications:', times.map(time => `${time.toFixed(1)} ms`).join(', '));
  expect(Math.max(...times)).toBeLessThan(100);
});
