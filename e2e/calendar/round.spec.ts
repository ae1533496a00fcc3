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

test('refused, offline, leave asks, team change asks, admin changes', async ({ page, browser, baseURL, context }) => {
  await open(page);
  await page.keyboard.type('Night run');
  await context.setOffline(true);
  await page.getByRole('button', { name: 'Save' }).click();
  await expect(page.locator('.toast-error').first()).toBeVisible();
  await shot(page, 'offline');
  await context.setOffline(false);
  log('title after offline', await page.getByLabel('Title').inputValue());
  const admin = await browser.newPage({ baseURL });
  await startSession(admin, 'coach');
  const rows = await (await admin.request.post('/api/CalendarEvent/Search', { data: { startTime: 1.9e9, endTime: 2e9, eventTypes: [1, 2] } })).json();
  const row = rows.find((r: any) => r.name === 'Training');
  const event = await (await admin.request.get(`/api/CalendarEvent/${row.id}`)).json();
  const r = await admin.request.put('/api/CalendarEvent/Update', { data: { ...event, title: 'Training B' } });
  log('other change', r.status());
  log('title after push', await page.getByLabel('Title').inputValue());
  await page.getByRole('link', { name: 'Wall' }).click();
  await page.waitForTimeout(800);
  await shot(page, 'leave');
  await page.keyboard.press('Escape');
  await page.goBack();
  await page.waitForTimeout(800);
  await shot(page, 'browser-back');
  await page.keyboard.press('Escape');
  log('url', page.url());
  await page.getByRole('button', { name: /North Harbour U17/ }).click();
  await page.waitForTimeout(500);
  await page.getByText('Harbour Futsal').first().click();
  await page.waitForTimeout(800);
  await shot(page, 'team');
  await page.keyboard.press('Escape');
  await page.waitForTimeout(300);
  await page.keyboard.press('Escape');
  await page.waitForTimeout(300);
  const creates: string[] = [];
  page.on('request', q => q.method() !== 'GET' && q.url().includes('CalendarEvent') && creates.push(q.url()));
  await page.getByRole('button', { name: 'Save' }).dblclick();
  await expect(page.getByRole('button', { name: /^Night run/ })).toHaveCount(1);
  await page.waitForTimeout(500);
  log('creates', creates.filter(u => u.includes('Create')));
  await shot(page, 'saved');
});

test('sub-events, guest', async ({ page }) => {
  await open(page);
  await page.keyboard.type('Gala');
  await page.getByLabel('Video call').check();
  await page.click('#assign-button');
  await page.fill('#external-user-assign-email-input', 'referee@harbour.example');
  await shot(page, 'assign');
  await page.click('#external-user-assign-save-btn');
  await page.waitForTimeout(600);
  await shot(page, 'assigned');
  await page.click('#itinerary-list-add-event-btn');
  await page.waitForTimeout(600);
  await shot(page, 'sub');
  const sheet = page.locator('edit-event-sheet');
  await sheet.getByLabel('Name').or(sheet.locator('form [formcontrolname=title] input')).first().fill('Opening');
  await sheet.locator('#assign-button').click();
  await page.waitForTimeout(600);
  await page.locator('external-user-assign-bottom-sheet zel-tile-item').nth(8).click();
  await shot(page, 'sub-assign');
  await page.click('#external-user-assign-save-btn');
  await page.waitForTimeout(800);
  await shot(page, 'sub-assigned');
  await sheet.getByRole('button', { name: 'Save' }).click();
  await page.waitForTimeout(600);
  await page.click('#itinerary-list-add-event-btn');
  await page.waitForTimeout(600);
  await sheet.locator('form [formcontrolname=title] input').first().fill('Breakfast');
  await sheet.getByLabel('Repeat...').check();
  await shot(page, 'sub-repeat');
  await sheet.getByRole('button', { name: 'Save' }).click();
  await page.waitForTimeout(600);
  await shot(page, 'two-subs');
  const body = page.waitForRequest(r => r.url().includes('CalendarEvent/Create'));
  await page.getByRole('button', { name: 'Save' }).click();
  const sent = (await body).postDataJSON();
  log(JSON.stringify({ ex: sent.externalUsers, assign: sent.assign, subs: sent.itineraryEvents.map((e: any) => [e.title, e.assign, e.recurrenceRule, e.startTime, e.timeZoneId, e.isEnabledTimeZone, e.type]) }));
  await page.getByRole('button', { name: /^Gala/ }).click();
  await page.getByRole('button', { name: 'Edit' }).click();
  await page.waitForTimeout(800);
  await page.locator('itinerary-list').scrollIntoViewIfNeeded();
  await shot(page, 'reopened');
});

test('keyboard only', async ({ page }) => {
  await open(page);
  await page.keyboard.type('Keys');
  const seen: string[] = [];
  for (let i = 0; i < 34; i++) {
    await page.keyboard.press('Tab');
    seen.push(await page.evaluate(() => { const e = document.activeElement as HTMLElement; return `${e.tagName}:${e.ariaLabel || e.id || e.textContent?.trim().slice(0, 20)}|${(e as HTMLInputElement).labels?.[0]?.textContent?.trim() ?? ''}`; }));
  }
  log(seen.join('\n'));
  await shot(page, 'keys');
});

for (const language of ['en', 'ru'])
  test(`phone ${language}`, async ({ browser, baseURL }) => {
    const context = await browser.newContext({ baseURL, viewport: { width: 390, height: 844 }, hasTouch: true, isMobile: true, locale: language === 'ru' ? 'ru-RU' : 'en-US', colorScheme: language === 'ru' ? 'dark' : 'light', timezoneId: 'Europe/Berlin' });
    const page = await context.newPage();
    await page.clock.setFixedTime('2031-07-01T08:07Z');
    await startSession(page, 'coach');
    await page.goto('/#/zel/calendar');
    await page.locator('[class*=add-new-event-mobile], #calendar-create-btn').first().click();
    await page.waitForTimeout(1500);
    await shot(page, `phone-${language}-1`);
    await page.locator('event-repeat mat-checkbox input').check();
    await page.locator('event-reminder mat-checkbox input').check();
    await page.locator('event-time-zone mat-checkbox input').check();
    await page.locator('event-repeat zel-field-select mat-select').first().click();
    await page.locator('mat-option').nth(1).click();
    await page.waitForTimeout(500);
    await page.locator('event-time').scrollIntoViewIfNeeded();
    await page.locator('form').evaluate(f => (f.scrollTop = 420));
    await shot(page, `phone-${language}-2`);
    await page.locator('form').evaluate(f => (f.scrollTop = 1150));
    await page.waitForTimeout(200);
    await shot(page, `phone-${language}-3`);
    log(language, await page.evaluate(() => document.documentElement.scrollWidth));
  });
