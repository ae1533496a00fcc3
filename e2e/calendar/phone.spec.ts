import { expect, startSession, test } from '../client';
import { phone } from '../controls';

test.use(phone);

test('a refused save can be tried again at once, above the toast that tells of it', async ({ page, turn }) => {
  await startSession(page, 'coach');
  await page.goto('/#/zel/calendar');
  await page.tap('#calendar-create-btn');
  await page.getByLabel('Title').fill('Sprints');
  await turn('next', { path: 'CalendarEvent/Create', status: 500 });
  const save = page.getByRole('button', { name: 'Save' });
  await save.tap();
  await expect(page.locator('.toast-error')).toBeVisible();
  // Sooner than the toast goes.
  await save.tap({ timeout: 2000 });
  await expect(page.locator('calendar-view')).toBeVisible();
});
