import { uuidOf } from '../../server/data/chat/messages';
import { builds } from '../builds';
import { expect, openTeam, signIn, test } from '../client';
import { Writer } from './writer';

/** Plays the device (server/shells/phone.js). */
declare const phone: { calls: string[][] };

const [team, coachAndPlayer] = [4, 5];

for (const { name, build, opensLink, opensFile, downloads } of [
  {
    name: 'Android',
    build: builds.android,
    opensLink: 'AppLauncher.openUrl',
    opensFile: 'BridgePlugin.openFile',
    downloads: 'BridgePlugin.download',
  },
  {
    name: 'iOS',
    build: builds.ios,
    opensLink: 'InAppBrowser.open',
    opensFile: 'FileOpener.open',
    downloads: 'FileOpener.open',
  },
]) {
  const shell = test.extend({ build, viewport: { width: 390, height: 844 }, hasTouch: true });

  shell(`on ${name} previews and files open outside`, async ({ page, turn }) => {
    const card = (kind: string) => page.locator(`chat-message-attachment-${kind}`).last();
    const callsOf = (method: string) =>
      page.evaluate(
        method => phone.calls.filter(([call]) => call === method).map(call => JSON.stringify(call)),
        method,
      );
    const expectCall = (method: string, words: string) =>
      expect.poll(() => callsOf(method)).toContainEqual(expect.stringContaining(words));
    await signIn(page, 'coach');
    await openTeam(page, 'North Harbour U17');
    const coach = new Writer(page);
    await coach.open(coachAndPlayer, 'Well played today');

    await turn('say', { userName: 'player', conversationId: coachAndPlayer, text: 'https://example.org/fixtures' });
    await card('web-page').getByRole('link').tap();
    await expect.poll(() => callsOf(opensLink)).toEqual([expect.stringContaining('https://example.org/fixtures')]);

    await page.setInputFiles('#file', [
      { name: 'Plan.txt', mimeType: 'text/plain', buffer: Buffer.from('Warm up') },
      { name: '..\\kit.dat', mimeType: 'application/octet-stream', buffer: Buffer.from('kit') },
    ]);
    await expect(coach.strip).toHaveCount(2);
    await coach.send(() => coach.sendButton.tap());
    await expect(coach.messages.last()).toContainText('Sent');
    await card('pdf').tap();
    await expectCall(opensFile, 'text/plain');
    await card('file').tap();
    await expectCall(downloads, name === 'iOS' ? '/kit.dat' : '.._kit.dat');

    await page.evaluate(path => (location.hash = `#/zel/chat/chats/${path}`), `${team}/${uuidOf(team, 16)}`);
    await expect(page.getByRole('button', { name: 'Final.jpg' })).toHaveClass(/loaded/);
    await expect(card('video').locator('video')).toHaveAttribute('poster', /Thumbnail\/.+\/original$/);
    await card('video').getByRole('button', { name: /^Play/ }).tap();
    if (name === 'iOS') await expectCall(opensFile, 'video/mp4');
    else await expect(card('video').locator('video')).toHaveJSProperty('paused', false);
    await expect(page.locator('zel-lightbox-media-dialog')).toHaveCount(0);
  });
}
