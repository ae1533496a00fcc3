import type { ChatHook } from '../../src/workbench/benches/chat-data/chat-hook';
import { longConversation } from '../../server/data/chat/crowd-talks';
import { expect, largeTest, test } from '../chat/member';
import { talkRoughly } from '../chat/rough-talk';
import { watchLongTasks } from './long-tasks';

declare const chat: ChatHook;

largeTest('a burst of 5,000 messages, with 10,000 held, leaves no task longer than 50 ms', async ({ join, turn }) => {
  largeTest.setTimeout(5 * 60_000);
  const { id, length } = longConversation;
  const coach = await join('coach');
  await coach.call(`Chat/ReadConversation?id=${id}`);
  await coach.open(id);
  await coach.page.evaluate(async id => {
    const first = () => chat.select('shown')[0].indexNumber!;
    while (first() > 1) await chat.dispatch('LoadMessagesBeforeMessageWithIndex', id, first(), false, true, 500);
  }, id);

  const longTasks = await watchLongTasks(coach.page);
  const start = Date.now();
  await turn('say', { userName: 'player', conversationId: id, text: 'Burst', times: 5_000 });
  // In every frame, as the screens will: the list and the history are worked out only when somebody reads them.
  await coach.page.waitForFunction(
    all => chat.select('rows').length && chat.select('shown').length === all,
    length + 5_000,
    { timeout: 0 },
  );
  const tasks = await longTasks();
  const seconds = ((Date.now() - start) / 1000).toFixed(1);
  console.log(`5,000 messages in ${seconds} s: ${tasks.length} long tasks, the longest ${Math.max(0, ...tasks)} ms`);
  expect(tasks).toEqual([]);
});

test('through 1,000 cuts no message is lost and none is doubled', async ({ join }) => {
  test.setTimeout(60 * 60_000);
  const seed = Number(process.env['SEED'] ?? 1);
  const { stored, lost } = await talkRoughly(join, { seed, cuts: 1_000 });
  console.log(`1,000 cuts with seed ${seed}: ${stored} messages stored, ${lost} never sent and shown so`);
});
