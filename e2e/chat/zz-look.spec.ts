import { readFileSync } from 'node:fs';
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { expect, startSession, test } from '../client';

test('zz look', async ({ page }) => {
  const files = { picture: readFileSync('server/data/samples/badge.png') };
  const outside = createServer(({ url }, reply) => {
    if (url!.includes('missing')) return void reply.writeHead(404).end();
    reply.writeHead(200, { 'content-type': 'image/png' }).end(files.picture);
  }).listen(0, '127.0.0.1');
  const at = (name: string) => `http://127.0.0.1:${(outside.address() as AddressInfo).port}/${name}`;
  const preview = (link: object) => `[extlink]${JSON.stringify({ title: 'Crosses', pageTitle: 'Crosses and corners', description: 'How to', url: at('page'), ...link })}[/extlink]`;
  await page.route('**/api/Chat/GetLastMessages*', async route => {
    const json = await (await route.fetch()).json();
    Object.assign(json.at(-1), { body: `${at('linked.png')} ${at('missing.png')}`, processedBody: preview({ favicon: at('favicon') }) + preview({ imageUrl: at('missing') }) });
    json.at(-2).giphy = JSON.stringify({ gif: at('gif'), url: at('page'), width: 200, height: 100 });
    await route.fulfill({ json });
  });
  await page.route('**/api/Chat/GetContacts', async route => {
    const json: { id: number }[] = await (await route.fetch()).json();
    await route.fulfill({ json: json.map(contact => ({ ...contact, photo: at(contact.id % 2 ? 'face' : 'missing') })) });
  });
  await startSession(page, 'coach');
  await page.goto('/#/zel/chat/chats/5');
  await expect(page.locator('zel-chat-message').last()).toBeVisible();
  await page.waitForTimeout(2500);
  await page.screenshot({ path: '/tmp/look-light.png' });
  const link = page.locator('chat-message-attachment-web-image a').first();
  console.log(await link.getAttribute('aria-label'), await page.locator('chat-message-attachment-web-image').first().ariaSnapshot());
  await page.evaluate(() => localStorage.setItem('zel_theme', '1'));
  await page.reload();
  await page.waitForTimeout(3500);
  await page.screenshot({ path: '/tmp/look-dark.png' });
  const [opened] = await Promise.all([page.context().waitForEvent('page'), link.click()]);
  console.log(opened.url());
  outside.close();
});
