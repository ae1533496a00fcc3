import { appendFileSync } from 'node:fs';
import type { Page } from '@playwright/test';
import { expect, test } from '../client';
import { talks } from './member';
import { type SampleFile, Writer } from './writer';

test.describe.configure({ retries: 0 });
const say = (...words: unknown[]) =>
  appendFileSync('/tmp/tryx/log.txt', `${words.map(w => (typeof w === 'string' ? w : JSON.stringify(w))).join(' ')}\n`);
const note = (name: string, size = 3000): SampleFile => ({ name, mimeType: 'text/plain', buffer: Buffer.alloc(size, 'x') });
const stored = async (page: Page, id = talks.coachAndPlayer) => {
  const reply = await page.request.get(`/api/Chat/GetLastMessages?chatId=${id}&pageSize=15`);
  if (!reply.ok()) return reply.status();
  const list = await reply.json();
  return list.slice(-8).map((m: any) => `${m.body}${(m.attachments ?? []).map((a: any) => ` [${a.title}:${!!a.content}]`).join('')}`);
};

const ways: Record<string, (page: Page) => Promise<unknown>> = {
  settings: page => page.click('#primary-menu-settings-btn'),
  signOut: async page => {
    await page.getByRole('button', { name: /profile|account/i }).first().click();
    await page.getByRole('menuitem', { name: 'Sign out' }).click();
  },
  reload: page => page.reload({ timeout: 8000 }).catch(e => say('  reload:', `${e}`.slice(0, 90))),
  team: async page => {
    await page.click('#program-select-menu-btn');
    await page.waitForTimeout(300);
    say('  teams', await page.getByRole('menuitem').allTextContents());
    await page.getByRole('menuitem').nth(1).click();
  },
  manage: async page => {
    await page.click('#program-select-menu-btn');
    await page.click('#program-select-menu-manage-teams');
  },
  back: page => page.goBack({ timeout: 4000 }).catch(e => say('  back:', `${e}`.slice(0, 90))),
  menuLibrary: page => page.getByRole('link', { name: 'Library' }).first().click(),
};

for (const [name, go] of Object.entries(ways)) {
  for (const kind of ['slow', 'failing']) {
    test(`${name} ${kind}`, async ({ page, turn }) => {
      test.setTimeout(60000);
      page.on('dialog', d => { say(`  [${name} ${kind}] BROWSER ASKS`, d.type()); d.dismiss().catch(() => {}); });
      const coach = await Writer.enter(page, 'coach', talks.coachAndPlayer);
      await turn('next', { path: 'Message/Send', times: 6, ...(kind === 'slow' ? { delay: 700 } : { status: 500, delay: 300 }) });
      await turn('next', { path: 'Chat/Upload', times: 3, ...(kind === 'slow' ? { delay: 1200 } : { status: 500, delay: 300 }) });
      await page.setInputFiles('#file', [note('a.txt'), note('b.txt'), note('c.txt')]);
      await coach.type('files');
      await coach.press('Enter');
      for (const n of [1, 2, 3, 4, 5]) { await coach.type(`m${n}`); await coach.press('Enter'); }
      await page.waitForTimeout(kind === 'slow' ? 100 : 2600);
      await go(page);
      await page.waitForTimeout(700);
      const dialog = page.locator('mat-dialog-container');
      say(`[${name} ${kind}] dialog:`, await dialog.allTextContents(), 'url', page.url().split('#')[1] ?? page.url());
      await page.screenshot({ path: `/tmp/tryx/leave-${name}-${kind}.png` });
      if (await dialog.count()) await page.click('#confirm-dialog-cancel-btn');
      await page.waitForTimeout(8000);
      say(`[${name} ${kind}] stored:`, await stored(page), 'url', page.url().split('#')[1] ?? page.url());
      say(`[${name} ${kind}] shown:`, (await coach.messages.allInnerTexts()).slice(-6).map(t => t.replace(/\s+/g, ' ')), 'toasts', await coach.errorToasts.allInnerTexts());
      await page.screenshot({ path: `/tmp/tryx/leave-${name}-${kind}-end.png` });
    });
  }
}
void expect;
