import type { Page } from '@playwright/test';
import { writeFileSync } from 'node:fs';
import { builds } from '../builds';
import { largeTest } from '../chat/member';
import { expect, startSession } from '../client';

const test = largeTest.extend({ build: builds.client });
test.use({ viewport: { width: 1360, height: 820 } });
const bar = '#calendar-navigation-bar-';
const out = process.env['PROFILE_OUT'] ?? '/tmp/speed/profiles';

async function measure(page: Page, name: string, happen: () => Promise<unknown>) {
  const session = await page.context().newCDPSession(page);
  const browser = page.context().browser()!;
  await session.send('Performance.enable', { timeDomain: 'threadTicks' });
  const read = async () =>
    Object.fromEntries((await session.send('Performance.getMetrics')).metrics.map(m => [m.name, m.value]));
  const wantsProfile = !!process.env['PROFILE'];
  if (wantsProfile) {
    await session.send('Profiler.enable');
    await session.send('Profiler.setSamplingInterval', { interval: 200 });
    await session.send('Profiler.start');
  } else {
    await browser.startTracing(page, { categories: ['toplevel', 'devtools.timeline', 'disabled-by-default-devtools.timeline'] });
  }
  const before = await read();
  await happen();
  await page.waitForTimeout(150);
  const after = await read();
  let tasks = '';
  if (wantsProfile) {
    const { profile } = await session.send('Profiler.stop');
    writeFileSync(`${out}/${name.replace(/\W+/g, '-')}.cpuprofile`, JSON.stringify(profile));
  } else {
    const { traceEvents } = JSON.parse((await browser.stopTracing()).toString());
    const main = traceEvents.filter((e: any) => e.name === 'thread_name' && e.args.name === 'CrRendererMain').map((e: any) => `${e.pid} ${e.tid}`);
    const durations = traceEvents
      .filter((e: any) => /RunTask|ThreadControllerImpl::RunTask/.test(e.name) && main.includes(`${e.pid} ${e.tid}`))
      .map((e: any) => (e.tdur ?? 0) / 1000)
      .sort((a: number, b: number) => b - a);
    tasks = ' tasks ' + durations.slice(0, 4).map((d: number) => d.toFixed(0)).join(' ');
  }
  const ms = (key: string) => ((after[key] - before[key]) * 1000).toFixed(0);
  console.log(`${name.padEnd(28)} script ${ms('ScriptDuration')} style ${ms('RecalcStyleDuration')} layout ${ms('LayoutDuration')} task ${ms('TaskDuration')}${tasks}`);
  await session.detach();
}

async function openCalendar(page: Page) {
  await page.click('zel-primary-menu a[href$="zel/calendar"]');
  await expect(page.locator('zel-grid-event').first()).toBeVisible();
}

test('profile open', async ({ page }) => {
  await startSession(page, 'coach');
  await page.goto('/#/zel/quiz', { waitUntil: 'networkidle' });
  for (let i = 0; i < 4; i++) {
    await measure(page, `open calendar ${i}`, () => openCalendar(page));
    await measure(page, `open editor ${i}`, async () => {
      await page.click('#calendar-create-btn');
      await expect(page.locator('edit-event-base').getByLabel('Title')).toBeFocused();
    });
    await page.click('zel-primary-menu a[href$="zel/quiz"]');
    await expect(page.locator('edit-event-base')).toHaveCount(0);
  }
});

test('profile steps', async ({ page }) => {
  await startSession(page, 'coach');
  await page.goto('/#/zel/quiz', { waitUntil: 'networkidle' });
  await openCalendar(page);
  for (const view of ['month', 'week', 'day']) {
    await page.click(`${bar}calendar-${view}-btn`);
    const steps = ['right', 'right', 'left', 'left'];
    for (const step of steps) {
      await page.click(`${bar}arrow-${step}-btn`);
      await page.waitForLoadState('networkidle');
    }
    for (const [i, step] of steps.entries()) {
      await measure(page, `${view} ${i} ${step}`, () => page.click(`${bar}arrow-${step}-btn`));
    }
  }
  await page.click(`${bar}calendar-week-btn`);
  for (let week = 0; week < 3; week++) await page.click(`${bar}arrow-right-btn`);
  await page.click(`${bar}calendar-day-btn`);
  await page.waitForLoadState('networkidle');
  await page.click(`${bar}arrow-right-btn`);
  await measure(page, 'tournament', () => page.click(`${bar}arrow-left-btn`));
});

test('profile data', async ({ page }) => {
  await startSession(page, 'coach');
  await page.goto('/#/zel/calendar');
  await page.click(`${bar}calendar-week-btn`);
  const training = page.getByRole('button', { name: /^Training,/ }).first();
  const opened = page.waitForResponse(response => /\/CalendarEvent\/\d+$/.test(response.url()));
  await training.click();
  const event = await (await opened).json();
  await page.waitForLoadState('networkidle');
  for (const title of ['Practice', 'Training']) {
    await measure(page, `push ${title}`, async () => {
      const reply = await page.request.put('/api/CalendarEvent/Update', { data: { ...event, title } });
      expect(reply.ok()).toBe(true);
      await expect(page.getByRole('button', { name: new RegExp(`^${title},`) }).first()).toBeVisible();
    });
  }
  const attendance = page.locator('calendar-event-detail zel-attendance-voting-menu');
  if (!(await attendance.count())) await training.click();
  for (const name of ['I can’t come', 'I’ll come']) {
    const answer = attendance.getByRole('button', { name });
    await measure(page, `vote ${name.length}`, async () => {
      await answer.click();
      await expect(answer).toHaveAttribute('aria-pressed', 'true');
    });
  }
});

test('profile list', async ({ page }) => {
  await startSession(page, 'coach');
  await page.goto('/#/zel/calendar/calendarType/2', { waitUntil: 'networkidle' });
  for (let opening = 0; opening < 3; opening++) {
    for (const view of ['key-events-table .event', 'key-events-board zel-tile']) {
      await measure(page, `key events ${view.slice(11, 16)} ${opening}`, async () => {
        await page.click('#calendar-navigation-bar-key-events-view-btn');
        await expect(page.locator(view).first()).toBeVisible();
      });
    }
  }
});
