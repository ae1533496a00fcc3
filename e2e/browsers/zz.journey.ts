import { readFileSync, writeFileSync } from 'node:fs';
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { setTimeout as pause } from 'node:timers/promises';
import { test } from './test';

test('zz pictures', async ({ tab, baseURL }) => {
  const seen: string[] = [];
  const picture = readFileSync('server/data/samples/badge.png');
  const outside = createServer(({ url, headers }, reply) => {
    seen.push(`${url} cookie ${headers.cookie ?? '-'}`);
    if (url!.includes('missing')) return void reply.writeHead(404).end();
    if (url!.includes('redirect')) return void reply.writeHead(302, { location: `${baseURL}/api/Notification/DeleteAllNotifications?by=${url!.slice(1)}`, 'access-control-allow-origin': '*' }).end();
    reply.writeHead(200, { 'content-type': 'image/png' }).end(picture);
  }).listen(0, '127.0.0.1');
  await pause(200);
  const at = (name: string) => `http://127.0.0.1:${(outside.address() as AddressInfo).port}/${name}`;
  await tab.goto('/');
  await tab.evaluate(async (text: string) => {
    const headers = { 'content-type': 'application/json' };
    await fetch('/api/Authorization/Login', { method: 'POST', headers, body: JSON.stringify({ userName: 'coach', password: 'demo', rememberMe: true }) });
    await fetch('/test/say', { method: 'POST', headers, body: JSON.stringify({ userName: 'player', conversationId: 5, text }) });
  }, `${at('linked.png')} ${at('missing.png')} ${at('redirect.png')}`);
  const count = () => tab.evaluate(async () => (await fetch('/api/Notification/GetCount')).text());
  const before = await count();
  await tab.goto('/?a#/zel/chat/chats/5');
  await tab.waitForSelector('chat-message-attachment-web-image iframe');
  await pause(4000);
  const after = await count();
  console.log(process.env['BROWSER'], before === after, seen.join('\n'));
  const shot = await (tab as unknown as { screenshot(): Promise<Buffer> }).screenshot();
  writeFileSync(`/tmp/zz-${process.env['BROWSER']}.png`, shot);
  // The hole itself, to know that this test would see it.
  await tab.evaluate((address: string) => void (new Image().src = address), at('redirect-plain'));
  await pause(1500);
  console.log('plain image changes the count:', (await count()) !== before, seen.at(-1));
  outside.close();
});
