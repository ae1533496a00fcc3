import { type Page, expect, startSession, test } from '../client';

test.use({ timezoneId: 'Europe/Berlin' });
const shot = (page: Page, name: string) => page.screenshot({ path: `/tmp/r2/${name}.png` });
async function open(page: Page, who = 'coach') {
  await page.clock.setFixedTime('2031-07-01T08:07Z');
  await startSession(page, who);
  await page.goto('/#/zel/calendar');
  await page.click('#calendar-create-btn');
  await expect(page.getByLabel('Title')).toBeFocused();
}
const log = (...x: unknown[]) => console.log(...x);


test('imported', async ({ page, turn }) => {
  await startSession(page, 'admin');
  await page.goto('/#/zel/calendar');
  await page.waitForTimeout(1500);
  const sent: any[] = [];
  page.on('request', r => { if (r.method() !== 'GET' && /CalendarEvent\/(Up|Cr)/.test(r.url())) sent.push([r.url().split('/api/')[1], r.postDataJSON()]); });
  page.on('response', r => { if (r.status() >= 400) log('FAILED', r.status(), r.url()); });
  await page.click('#calendar-navigation-bar-calendar-week-btn');
  await page.click('#calendar-navigation-bar-arrow-right-btn');
  await page.waitForTimeout(1000);
  await shot(page, 'admin-week');
  for (const [name, part] of [['Running', 'This date'], ['Office hours', 'This date'], ['Running', 'This and later dates'], ['Office hours', 'This and later dates'], ['Running', 'All dates'], ['Office hours', 'All dates']]) {
    const names = () => page.getByRole('button', { name: new RegExp(`^(Running|Office)`) }).evaluateAll(b => b.map(x => x.ariaLabel));
    log(name, part, JSON.stringify(await names()));
    await page.getByRole('button', { name: new RegExp(`^${name}`) }).last().click();
    await page.locator('calendar-event-detail').getByRole('button', { name: 'Edit' }).click();
    await page.waitForTimeout(700);
    if (part === 'This date') await shot(page, `imported-${name}`);
    await page.getByLabel('Title').fill(`${name} ${part.slice(0, 8)}`);
    await page.getByRole('button', { name: 'Save' }).click();
    await page.waitForTimeout(300);
    const button = page.getByRole('button', { name: part, exact: true });
    if (await button.isVisible()) await button.click();
    else { log('no question'); await shot(page, 'noq'); }
    await page.waitForTimeout(1200);
    const last = sent.at(-1);
    log(last?.[0], last && JSON.stringify({ t: last[1].title, s: last[1].startTime, o: last[1].originalStartTime, id: last[1].remoteId, r: last[1].recurrenceRule }), '=>', JSON.stringify(await names()));
  }
});

test('fewer rights', async ({ page }) => {
  await startSession(page, 'coach');
  await page.goto('/#/zel/calendar');
  await page.getByRole('button', { name: /North Harbour U17/ }).click();
  await page.getByText('Harbour Futsal').first().click();
  await page.waitForTimeout(1500);
  await page.click('#calendar-create-btn');
  await page.waitForTimeout(800);
  await shot(page, 'futsal');
});

test('back', async ({ page }) => {
  await open(page);
  await page.keyboard.type('Night run');
  log('url', page.url());
  await page.goBack();
  await page.waitForTimeout(500);
  await page.keyboard.press('Escape');
  await page.waitForTimeout(500);
  log('url after cancelled back', page.url());
  await page.goBack();
  await page.waitForTimeout(500);
  log('asks again', await page.getByText('Unsaved Changes').isVisible());
  await page.getByRole('button', { name: 'Discard' }).click();
  await page.waitForTimeout(500);
  log('url', page.url());
  await page.click('#calendar-create-btn');
  await page.click('#itinerary-list-add-event-btn');
  await page.waitForTimeout(500);
  await page.locator('edit-event-sheet form [formcontrolname=title] input').fill('Opening');
  await page.goBack();
  await page.waitForTimeout(600);
  await shot(page, 'back-sub');
  await page.getByRole('button', { name: 'Cancel' }).click();
  await page.waitForTimeout(300);
  log('still', await page.locator('edit-event-sheet form [formcontrolname=title] input').inputValue());
  await page.goBack();
  await page.waitForTimeout(600);
  await page.getByRole('button', { name: 'Discard' }).click();
  await page.waitForTimeout(600);
  await shot(page, 'back-sub-2');
});

test('sheet of key events', async ({ page }) => {
  await page.clock.setFixedTime(Date.now());
  await startSession(page, 'coach');
  await page.goto('/#/zel/calendar/calendarType/2');
  await page.locator('key-events-board zel-tile').first().waitFor();
  await page.click('#calendar-navigation-bar-key-events-view-btn');
  await page.locator('key-events-table').getByRole('button', { name: 'Summer tournament' }).press('Enter');
  const sheet = page.locator('calendar-event-details');
  await sheet.getByRole('button', { name: 'Edit' }).click();
  await page.waitForTimeout(700);
  await shot(page, 'key-edit');
  await sheet.getByLabel('Title').fill('Summer cup');
  await sheet.locator('#assign-button').click();
  await page.waitForTimeout(600);
  await sheet.locator('zel-tile-item').nth(9).click();
  await shot(page, 'key-assign');
  await page.click('#external-user-assign-save-btn');
  await page.waitForTimeout(500);
  await sheet.locator('#itinerary-list-add-event-btn').click();
  await page.waitForTimeout(500);
  await sheet.locator('edit-event-sheet form [formcontrolname=title] input').fill('Closing');
  await shot(page, 'key-sub');
  await sheet.locator('edit-event-sheet #assign-button').click();
  await page.waitForTimeout(500);
  await sheet.locator('zel-tile-item').nth(9).click();
  await page.click('#external-user-assign-save-btn');
  await page.waitForTimeout(500);
  log('sub kept', await sheet.locator('edit-event-sheet form [formcontrolname=title] input').inputValue(), await sheet.locator('edit-event-sheet #assign-button').innerText());
  await sheet.locator('edit-event-sheet').getByRole('button', { name: 'Save' }).click();
  await page.waitForTimeout(500);
  log('title kept', await sheet.getByLabel('Title').first().inputValue(), await sheet.locator('itinerary-list').innerText());
  await sheet.getByRole('button', { name: 'Back' }).first().click();
  await page.waitForTimeout(500);
  await shot(page, 'key-back');
  await page.getByRole('button', { name: 'Cancel' }).click();
  const request = page.waitForRequest(r => /CalendarEvent\/Update/.test(r.url()));
  await sheet.getByRole('button', { name: 'Save' }).click();
  const body = (await request).postDataJSON();
  log(JSON.stringify([body.title, body.assign, body.itineraryEvents.map((e: any) => [e.title, e.assign])]));
  await page.waitForTimeout(900);
  await shot(page, 'key-saved');
});

test('phone ru', async ({ browser, baseURL }) => {
  const context = await browser.newContext({ baseURL, viewport: { width: 390, height: 844 }, hasTouch: true, isMobile: true, colorScheme: 'dark', timezoneId: 'Europe/Berlin' });
  const page = await context.newPage();
  await page.addInitScript(() => { localStorage.setItem('orvane_language', 'ru'); localStorage.setItem('zel_theme', '2'); });
  await page.clock.setFixedTime('2031-07-01T08:07Z');
  await startSession(page, 'coach');
  await page.goto('/#/zel/calendar');
  await page.locator('[class*=add-new-event-mobile]').first().click();
  await page.waitForTimeout(1500);
  await page.getByLabel('Название').fill('Сбор').catch(() => {});
  await shot(page, 'ru-1');
  for (const part of ['event-repeat', 'event-reminder', 'event-time-zone']) await page.locator(`${part} mat-checkbox input`).check();
  await page.locator('event-repeat zel-field-select mat-select').first().click();
  await page.locator('mat-option').nth(1).click();
  await page.waitForTimeout(500);
  await page.locator('edit-event-base form').evaluate(f => (f.scrollTop = 420));
  await shot(page, 'ru-2');
  await page.locator('event-repeat zel-field-select mat-select').first().click();
  await page.locator('mat-option').nth(2).click();
  await page.waitForTimeout(500);
  await page.locator('.monthly mat-select').click();
  await page.waitForTimeout(500);
  await shot(page, 'ru-3');
  await page.keyboard.press('Escape');
  await page.locator('edit-event-base form').evaluate(f => (f.scrollTop = 5000));
  await page.waitForTimeout(300);
  await shot(page, 'ru-4');
  await page.click('#itinerary-list-add-event-btn');
  await page.waitForTimeout(800);
  await shot(page, 'ru-5');
});
