import { SendStatus } from '../../src/core/enums/chat';
import { expect, talks, test, type Member } from './member';
import { expectListed, openAttachments } from './listed-attachments';

const id = talks.goalkeepers;
const statuses = ({ attachments }: { attachments?: { status?: SendStatus }[] }) => attachments?.map(a => a.status);
const uploadsOf = ({ requests }: Member) => requests.filter(request => /Message\/Send|Chat\/Upload/.test(request));

test('files go up one by one after their message, and enter the list of their conversation once', async ({ join }) => {
  const [coach, player] = [await join('coach'), await join('player')];
  await coach.open(id);
  const before = await openAttachments(player, id);
  const uploads = { now: 0, most: 0, all: 0 };
  await coach.page.route('/api/Chat/Upload', route => {
    uploads.most = Math.max(uploads.most, ++uploads.now);
    return ++uploads.all === 2 ? route.abort() : route.continue();
  });
  const end = (request: { url(): string }) => (uploads.now -= Number(request.url().endsWith('/Chat/Upload')));
  coach.page.on('response', end).on('requestfailed', end);

  await expect(coach.attach('Huge.txt', 20 * 1024 * 1024 + 1)).rejects.toThrow('20 Mb');
  for (const name of ['First.txt', 'Second.txt', 'Third.txt']) await coach.attach(name);
  await coach.open(talks.coachAndPlayer);
  await coach.attach('Elsewhere.txt');
  await coach.open(id);
  await coach.send('Three files');

  const { Sent, Error, NotSent } = SendStatus;
  await coach.sees('shown', shown => statuses(shown.at(-1)!)).toEqual([Sent, Error, Sent]);
  await player.sees('shown', shown => statuses(shown.at(-1)!)).toEqual([Sent, NotSent, Sent]);
  expect(uploadsOf(coach)).toEqual(['POST Message/Send', ...Array(3).fill('POST Chat/Upload')]);
  expect(uploads.most).toBe(1);

  await coach.open(talks.coachAndPlayer);
  await coach.send();
  await coach.sees('shown', shown => statuses(shown.at(-1)!)).toEqual([Sent]);
  await player.seesRow(talks.coachAndPlayer).toMatchObject({ unreadCount: 1 });
  await expectListed(player, id, [...before, 'First.txt', 'Third.txt']);

  await coach.open(id);
  await coach.dispatch('DeleteMessage', (await coach.message('Three files')).id);
  await expectListed(player, id, before);
});
