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
  let uploads = 0;
  await coach.page.route('/api/Chat/Upload', route =>
    ++uploads === 2 ? route.fulfill({ status: 500 }) : route.continue(),
  );
  await coach.page.evaluate(() => performance.clearResourceTimings());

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
  const times = await coach.page.evaluate(startsAndEndsOfUploads);
  expect(times).toHaveLength(6);
  expect(times).toEqual(times.toSorted((a, b) => a - b));

  await coach.open(talks.coachAndPlayer);
  await coach.send();
  await coach.sees('shown', shown => statuses(shown.at(-1)!)).toEqual([Sent]);
  await player.seesRow(talks.coachAndPlayer).toMatchObject({ unreadCount: 1 });
  await expectListed(player, id, [...before, 'First.txt', 'Third.txt']);

  await coach.open(id);
  await coach.dispatch('DeleteMessage', (await coach.message('Three files')).id);
  await expectListed(player, id, before);
});

function startsAndEndsOfUploads() {
  const uploads = performance.getEntriesByName(`${location.origin}/api/Chat/Upload`);
  return uploads.flatMap(({ startTime, duration }) => [startTime, startTime + duration].map(Math.round));
}
