import type { Route } from '@playwright/test';
import { longConversation } from '../../server/data/chat/crowd-talks';
import { uuidOf } from '../../server/data/chat/messages';
import { expect, talks, largeTest as test } from '../chat/member';
import { MessageList } from '../chat/message-list';
import { type Page, startSession } from '../client';
import { watchLongTasks } from './long-tasks';
import { mainThreadTime, scriptTime } from './script-time';

const { id, length } = longConversation;
const frame = 1000 / 60;
const heldTalks = { Goalkeepers: talks.goalkeepers, 'Season diary': id, 'Coaching staff': talks.staff };
const titles = Object.keys(heldTalks) as (keyof typeof heldTalks)[];
const listed = (times: number[]) => times.map(time => `${time.toFixed(1)} ms`).join(', ');

async function open(page: Page, address: string | number) {
  await startSession(page, 'coach');
  await page.request.get(`/api/Chat/ReadConversation?id=${id}`);
  await page.goto(`/#/zel/chat/chats/${address}`);
  await page.locator('[data-row]').first().waitFor();
  return new MessageList(page);
}

/** Milliseconds from the click on a conversation until a frame with its messages has been painted. */
function switchTo(page: Page, title: keyof typeof heldTalks) {
  const ownPart = uuidOf(heldTalks[title], 0).slice(0, -'10000'.length);
  return page
    .locator('chats-list')
    .getByText(title, { exact: true })
    .evaluate(async (name: HTMLElement, rows) => {
      const start = performance.now();
      name.click();
      do await new Promise(requestAnimationFrame);
      while (!document.querySelector(rows));
      await new Promise(resolve => setTimeout(resolve));
      return performance.now() - start;
    }, `[data-row^="${ownPart}"]`);
}

async function memoryOf(page: Page) {
  const session = await page.context().newCDPSession(page);
  await session.send('HeapProfiler.collectGarbage');
  await session.send('HeapProfiler.collectGarbage');
  const { usedSize } = await session.send('Runtime.getHeapUsage');
  const { nodes, jsEventListeners: listeners } = await session.send('Memory.getDOMCounters');
  await session.detach();
  return { megabytes: Math.round(usedSize / 2 ** 20), nodes, listeners };
}

test('scrolling through 10,000 messages: no long task, no jump, few rows, a small heap', async ({ page }) => {
  test.setTimeout(15 * 60_000);
  const list = await open(page, id);
  const longTasks = await watchLongTasks(page);
  const { worstJump, farthestRow } = await list.ride({ speed: -200, until: MessageList.rowOf(id, 1) });
  const tasks = await longTasks();
  const { megabytes } = await memoryOf(page);
  console.log(
    `${length} messages: ${tasks.length} long tasks, the longest ${Math.max(0, ...tasks)} ms; worst jump ` +
      `${worstJump.toFixed(2)} px; farthest row ${farthestRow.toFixed(1)} screens away; heap ${megabytes} MB`,
  );
  expect.soft(tasks).toEqual([]);
  expect.soft(worstJump).toBeLessThanOrEqual(1);
  expect.soft(farthestRow).toBeLessThanOrEqual(5);
  expect.soft(megabytes).toBeLessThan(60);
});

test('scrolling up through 1,000 messages leaves half of every frame free', async ({ page }) => {
  const list = await open(page, id);
  await list.port.hover();
  const rideTo = (index: number) => list.ride({ speed: -200, until: MessageList.rowOf(id, index) });
  await rideTo(length - 100);
  let frames = 0;
  const time = await mainThreadTime(page, async () => ({ frames } = await rideTo(length - 1_100)));
  console.log(`Main thread: ${listed([time / frames])} in each of ${frames} frames`);
  expect(time / frames).toBeLessThan(frame / 2);
});

test('a held conversation shows within 100 ms of the click', async ({ page }) => {
  await open(page, talks.coachAndPlayer);
  const times = [];
  for (const title of [...titles, ...titles, ...titles]) {
    times.push(await switchTo(page, title));
    await page.waitForLoadState('networkidle');
    await new MessageList(page).ride({ speed: 0, frames: 30 });
  }
  const held = times.slice(titles.length);
  console.log(`From the server: ${listed(times.slice(0, titles.length))}; held: ${listed(held)}`);
  expect(Math.max(...held)).toBeLessThan(100);
});

test('200 changes of conversation leave neither listeners nor nodes behind', async ({ page }) => {
  test.setTimeout(5 * 60_000);
  const list = await open(page, talks.coachAndPlayer);
  const memoryAfter = async (changes: number) => {
    for (let change = 0; change < changes; change++) await switchTo(page, titles[change % titles.length]);
    await list.ride({ speed: 0, frames: 120 });
    return memoryOf(page);
  };
  const before = await memoryAfter(4 * titles.length);
  const after = await memoryAfter(67 * titles.length);
  console.log('Before 201 changes:', before, 'after:', after);
  expect.soft(after.listeners).toBeLessThanOrEqual(before.listeners + 10);
  expect.soft(after.nodes).toBeLessThanOrEqual(before.nodes + 100);
  expect.soft(after.megabytes).toBeLessThan(60);
});

test('a typed letter and an own message each cost less than a frame of script', async ({ page }) => {
  const list = await open(page, id);
  await page.locator('zel-message-send [rich-content]').click({ timeout: 5_000 });
  const costOf = (happen: () => Promise<unknown>) =>
    scriptTime(page, async () => {
      await happen();
      await page.evaluate(() => new Promise(requestAnimationFrame).then(() => new Promise(requestAnimationFrame)));
    });
  // A real server's answer comes frames later: held back, it is measured by itself.
  const posts: Route[] = [];
  await page.route('**/api/Message/Send*', route => void posts.push(route));
  const [letters, messages, answers]: number[][] = [[], [], []];
  for (const word of ['warm', 'first', 'second', 'third']) {
    for (const letter of word) letters.push(await costOf(() => page.keyboard.press(letter)));
    messages.push(await costOf(() => page.keyboard.press('Enter')));
    await expect(list.port.locator('[data-row]').last()).toContainText(word);
    answers.push(
      await costOf(() => Promise.all([page.waitForResponse('**/api/Message/Send*'), posts.pop()!.continue()])),
    );
    await list.ride({ speed: 0, frames: 30 });
  }
  const letter = Math.max(...letters.slice('warm'.length));
  console.log(
    `The dearest letter: ${listed([letter])}; own messages: ${listed(messages)}; answers: ${listed(answers)}`,
  );
  expect.soft(letter).toBeLessThan(frame);
  expect.soft(Math.max(...messages.slice(1), ...answers.slice(1))).toBeLessThan(frame);
});
