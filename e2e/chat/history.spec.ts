import type { ChatMessage } from '../../src/core/models/chat-message';
import type { ChatHook } from '../../src/workbench/benches/chat-data/chat-hook';
import { longConversation } from '../../server/data/chat/crowd-talks';
import { uuidOf } from '../../server/data/chat/messages';
import { HubLine } from './hub-line';
import { expect, largeTest as test, talks, type Member } from './member';

declare const chat: ChatHook;

const { id, length, unreadByCoach } = longConversation;
const firstUnread = length - unreadByCoach + 1;
const marked = (shown: ChatMessage[]) => shown.find(message => message.isFirstUnreadMessage)?.indexNumber;
const pagesAsked = (member: Member) => member.requests.filter(request => /Chat\/Get(Last)?Messages/.test(request));

test('a long conversation opens at the first unread message and is paged to both ends without a hole', async ({
  join,
}) => {
  test.slow();
  const coach = await join('coach');
  await coach.open(id);
  await coach.sees('shown', marked).toBe(firstUnread);
  expect(await coach.select('isAtEnd')).toBe(false);

  const indexNumbers = await coach.page.evaluate(async id => {
    const end = (place: number) => chat.select('shown').at(place)!.indexNumber!;
    while (!chat.select('isAtEnd')) await chat.dispatch('LoadMessagesAfterMessageWithIndex', id, end(-1));
    await chat.dispatch('LoadMessagesBeforeMessageWithIndex', id, end(0));
    while (end(0) > 1) await chat.dispatch('LoadMessagesBeforeMessageWithIndex', id, end(0), false, true, 500);
    return chat.select('shown').map(({ indexNumber }) => indexNumber);
  }, id);
  expect(indexNumbers).toEqual(Array.from({ length }, (_, place) => place + 1));

  await coach.open(talks.staff);
  const asked = pagesAsked(coach);
  await coach.open(id);
  await coach.sees('shown', marked).toBe(firstUnread);
  expect(pagesAsked(coach)).toEqual(asked);
});

test('a link and a search lead to old messages and mark nothing as read; a slow page stays in its conversation', async ({
  join,
}) => {
  const line = new HubLine();
  const coach = await join('coach', line.lay);
  const holds = (index: number) => coach.sees('shown', shown => shown.map(m => m.indexNumber)).toContain(index);

  await coach.open(id, uuidOf(id, 5000));
  await holds(5000);
  await coach.dispatch('SetSearch', '(123');
  await coach
    .sees('hits', hits => hits.map(({ messageIndex }) => messageIndex))
    .toEqual([1239, 1238, 1237, 1236, 1235, 1234, 1233, 1232, 1231, 1230, 123]);
  await holds(1239);
  for (let hit = 0; hit < 10; hit++) await coach.dispatch('NextSearch');
  await holds(123);
  await coach.seesRow(id).toMatchObject({ unreadCount: unreadByCoach });
  expect([...coach.asked('Chat/ReadConversation'), ...coach.asked('Message/ReadMessages')]).toEqual([]);

  const slowRequest = new Promise<() => void>(hold =>
    coach.page.route(/GetMessagesBefore\?chatId=8/, route => hold(() => route.continue())),
  );
  const slowPage = coach.dispatch(
    'LoadMessagesBeforeMessageWithIndex',
    id,
    (await coach.select('shown'))[0].indexNumber!,
  );
  const letThrough = await slowRequest;
  await coach.open(talks.goalkeepers);
  letThrough();
  await slowPage;
  await coach.seesLast().toMatchObject({ conversationId: talks.goalkeepers, body: 'Got them. See you there.' });

  const find = async (text: string) => {
    await coach.dispatch('SetSearch', text);
    return coach.select('hits');
  };
  const byServer = await find('jonas');
  expect(byServer).toHaveLength(3);
  expect(await find('callout')).toEqual([]);
  await line.takeAway();
  await coach.sees('isConnected').toBe(false);
  expect(await find('jonas')).toEqual(byServer);
  expect(coach.asked('Chat/Search')).toHaveLength(3);
});
