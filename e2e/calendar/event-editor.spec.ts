import { type Page, expect, startSession, test } from '../client';

test.use({ timezoneId: 'Europe/Berlin' });

test('a coach makes a training, then changes single dates of it, the later ones, and all', async ({ page, turn }) => {
  // A quiet month, on whose first day it is seven minutes past ten.
  await page.clock.setFixedTime('2031-07-01T08:07Z');
  await startSession(page, 'coach');
  await page.goto('/#/zel/calendar');

  await page.click('#calendar-create-btn');
  await expect(page.getByLabel('Title')).toBeFocused();
  await page.keyboard.type('Sprints');
  await turn('next', { path: 'CalendarEvent/Create', status: 500 });
  await save(page);
  await expect(page.locator('.toast-error')).toBeVisible();
  await expect(page.getByLabel('Title')).toHaveValue('Sprints');
  await save(page);
  await expectDates(page, ['1 Sprints 10:30a']);
  await expect(page.getByRole('region', { name: 'Details' })).toBeFocused();

  await edit(page, 1);
  await expect(page.getByRole('main')).toBeFocused();
  await page.getByLabel('Repeat...').check();
  await page.getByRole('combobox', { name: 'Repeat' }).click();
  await page.getByRole('option', { name: 'week' }).click();
  await save(page);
  const weekly = [1, 8, 15, 22, 29].map(day => `${day} Sprints 10:30a`);
  await expectDates(page, weekly);

  await edit(page, 8);
  await page.getByLabel('Title').fill('Sprints uphill');
  await save(page, 'This date');
  await expectDates(page, weekly.with(1, '8 Sprints uphill 10:30a'));

  await edit(page, 15);
  await page.getByLabel('Start date').fill('07/16/2031');
  await save(page, 'This date');
  await expectDates(page, weekly.with(1, '8 Sprints uphill 10:30a').with(2, '16 Sprints 10:30a'));

  await edit(page, 22);
  await page.getByLabel('Starts at').fill('5:00 PM');
  await save(page, 'This and later dates');
  const later = ['22 Sprints 5:00p', '29 Sprints 5:00p'];
  await expectDates(page, ['1 Sprints 10:30a', '8 Sprints uphill 10:30a', '16 Sprints 10:30a', ...later]);

  await edit(page, 1);
  await page.getByLabel('Starts at').fill('9:00 AM');
  await save(page, 'All dates');
  await expectDates(page, ['1 Sprints 9:00a', '8 Sprints 9:00a', '15 Sprints 9:00a', ...later]);
});

async function save(page: Page, part?: string) {
  await page.getByRole('button', { name: 'Save' }).click();
  if (part) await page.getByRole('button', { name: part, exact: true }).click();
}

async function edit(page: Page, day: number) {
  const event = page.getByRole('button', { name: new RegExp(`^Sprints.* July ${day},`) });
  await event.click();
  await expect(event).toHaveAttribute('aria-current', 'true');
  await page.getByRole('button', { name: 'Edit' }).click();
}

/** Day, title and start of each. */
async function expectDates(page: Page, dates: string[]) {
  const names = () =>
    page
      .getByRole('button', { name: /^Sprints/ })
      .evaluateAll(buttons =>
        buttons.map(({ ariaLabel }) => ariaLabel?.replace(/^(.+), \w+ July (\d+), from (\S+) .*/, '$2 $1 $3')),
      );
  await expect.poll(names).toEqual(dates);
}
