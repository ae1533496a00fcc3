import { expect, startSession, test } from '../client';
import { phone } from '../controls';
import { fingersOn } from '../files/viewer';

test.use(phone);

test('a refused save can be tried again at once, above the toast that tells of it', async ({ page, turn }) => {
  await startSession(page, 'coach');
  await page.goto('/#/zel/calendar');
  await page.tap('#calendar-create-btn');
  // "Save" lies where "Create" did: at once it would be the second half of a double tap.
  await page.getByLabel('Title').pressSequentially('Sprints', { delay: 60 });
  await turn('next', { path: 'CalendarEvent/Create', status: 500 });
  const save = page.getByRole('button', { name: 'Save' });
  await save.tap();
  await expect(page.locator('.toast-error')).toBeVisible();
  // Sooner than the toast goes.
  await save.tap({ timeout: 2000 });
  await expect(page.locator('calendar-view')).toBeVisible();
});

test('a finger swipes through days, weeks and months', async ({ page }) => {
  await startSession(page, 'coach');
  await page.goto('/#/zel/calendar');
  const fingers = await fingersOn(page);
  const title = page.locator('calendar-navigation-bar .title');
  const changeView = async (view: string) => {
    await page.click('#calendar-navigation-bar-current-calendar-view-btn');
    await page.click(`#calendar-navigation-bar-calendar-${view}-btn`);
    await expect(page.getByRole('menu')).toHaveCount(0); // it would take the finger
  };
  for (const view of ['day', 'week', 'month']) {
    if (view !== 'day') await changeView(view);
    await expect(page.locator(`calendar-${view}`)).toBeVisible();
    const first = await title.innerText();
    await fingers.move([[320, 500]], [[80, 500]]);
    await expect(title).not.toHaveText(first);
    await fingers.move([[80, 500]], [[320, 500]]);
    await expect(title).toHaveText(first);
  }
});
