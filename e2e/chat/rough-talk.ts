import { setTimeout as wait } from 'node:timers/promises';
import type { Page, Route } from '@playwright/test';
import type { ChatMessage } from '../../src/core/models/chat-message';
import type { ChatHook } from '../../src/workbench/benches/chat-data/chat-hook';
import { HubLine } from './hub-line';
import { expect, talks, type Member } from './member';

declare const chat: ChatHook;

const conversationId = talks.coachAndPlayer;

/** The same numbers, from 0 to under 1, for the same seed. */
function randomFrom(seed: number) {
  return () => (seed = (Math.imul(seed, 1664525) + 1013904223) >>> 0) / 2 ** 32;
}

/** Somebody on a bad network. */
class Talker {
  readonly line = new HubLine();
  member!: Member;
  isDisturbed = false;
  /** The texts that left the composer, in their order. */
  readonly sent: string[] = [];
  /** Those whose post never reached the server. */
  readonly lost: string[] = [];
  private postsEnded = 0;

  constructor(
    readonly name: string,
    /** Apart, so that a post's fate doesn't depend on how many other requests there were. */
    private readonly luckOfPosts: () => number,
    private readonly luckOfOthers: () => number,
  ) {}

  prepare = async (page: Page) => {
    await this.line.lay(page);
    await page.route(/\/api\/(Message|Chat|MobileAppSync)\//, route => this.carry(route));
    page.on('requestfinished', request => (this.postsEnded += Number(request.url().endsWith('/Send'))));
    page.on('requestfailed', request => (this.postsEnded += Number(request.url().endsWith('/Send'))));
  };

  async say(number: number) {
    const text = `${this.name} ${number}`;
    const hasLeft = await this.member.page.evaluate(async text => {
      await chat.send(text);
      return !chat.select('draft')?.body;
    }, text);
    if (hasLeft) this.sent.push(text);
  }

  async comeToRest() {
    this.isDisturbed = false;
    await expect.poll(() => this.postsEnded, { timeout: 30_000 }).toBe(this.sent.length);
  }

  /** A request is lost on its way there or back, or either way is slow. */
  private async carry(route: Route) {
    if (!this.isDisturbed) return route.continue();
    const isPost = route.request().url().endsWith('/Send');
    const random = isPost ? this.luckOfPosts : this.luckOfOthers;
    const [fate, there, back] = [random(), random(), random()];
    await wait(there ** 4 * 100);
    if (fate < 0.1) {
      if (isPost) this.lost.push(route.request().postDataJSON().body);
      return route.abort();
    }
    const response = await route.fetch();
    await wait(back ** 4 * 300);
    return fate < 0.2 ? route.abort() : route.fulfill({ response });
  }
}

type Join = (userName: string, prepare: (page: Page) => Promise<unknown>) => Promise<Member>;

/** Two people write, edit, delete and react while their hubs are cut; in the end both hold what the server holds. */
export async function talkRoughly(join: Join, { seed, cuts }: { seed: number; cuts: number }) {
  const random = randomFrom(seed);
  const branch = () => randomFrom(Math.floor(random() * 2 ** 31));
  const talkers = ['coach', 'player'].map(name => new Talker(name, branch(), branch()));
  for (const talker of talkers) {
    talker.member = await join(talker.name, talker.prepare);
    await talker.member.open(conversationId);
  }

  let number = 0;
  const anybody = () => talkers[Math.floor(random() * 2)];
  const act = async () => {
    const talker = anybody();
    await (random() < 0.75 ? talker.say(++number) : changeOne(talker.member, random(), random()));
    await wait(random() * 40);
  };
  let stored: ChatMessage[] = [];
  for (let cut = 1; cut <= cuts; cut++) {
    for (const talker of talkers) talker.isDisturbed = true;
    const { line, member } = anybody();
    await member.sees('isConnected').toBe(true);
    line.goDead();
    for (let acts = random() * 3; acts > 0; acts--) await act();
    await line.cut();
    for (let acts = random() * 3; acts > 0; acts--) await act();
    // Not only at the end: a later jump to the newest page would wipe a fault out.
    if (cut % 10 === 0 || cut === cuts) stored = await takeStock(talkers);
  }
  return { stored: stored.length, lost: talkers.flatMap(({ lost }) => lost).length };
}

async function takeStock(talkers: Talker[]) {
  for (const talker of talkers) await talker.comeToRest();
  const period = `Chat/GetMessagesForPeriod?chatId=${conversationId}&fromIndex=1&toIndex=99999`;
  const stored: ChatMessage[] = await talkers[0].member.call(period);
  for (const talker of talkers) await expectInStep(talker, stored);
  return stored;
}

/** Past the page, as from the person's other device, so that the network's faults don't keep it from the server. */
async function changeOne(member: Member, what: number, which: number) {
  const latest: ChatMessage[] = await member.call(`Chat/GetLastMessages?chatId=${conversationId}&maxVisibleMessages=6`);
  const { id: userId } = await member.call('Authorization/GetCurrent');
  const own = latest.filter(({ senderId, isDeleted, body }) => senderId === userId && body && !isDeleted);
  const message = own[Math.floor(which * own.length)];
  if (!message) return;
  if (what < 0.2) await member.call(`Message/Delete/${message.id}`);
  else if (what < 0.6) await member.call('Message/Update', { id: message.id, body: `${message.body}!` });
  else await member.call('Message/AddReaction', { messageId: message.id, react: 1 + Math.floor(which * 5) });
}

async function expectInStep({ member, name, sent, lost }: Talker, stored: ChatMessage[]) {
  const describe = ({ indexNumber, uuid, body, reactions }: ChatMessage) =>
    `${indexNumber} ${uuid} ${body} ${reactions?.map(({ id }) => id).sort()}`;

  await member.sees('isConnected').toBe(true);
  await member.dispatch('LaunchSynchronization');
  // Whoever writes while behind jumps to the newest page, and the older ones are let go.
  await member.page.evaluate(async id => {
    const first = () => chat.select('shown').find(message => message.id)!.indexNumber!;
    while (first() > 1) await chat.dispatch('LoadMessagesBeforeMessageWithIndex', id, first(), false, true, 500);
  }, conversationId);
  await member.sees('shown', shown => shown.filter(({ id }) => id).map(describe)).toEqual(stored.map(describe));

  const echoes = (await member.select('shown')).filter(({ id }) => !id);
  expect(echoes.map(({ body, isSendFailed }) => [body, isSendFailed])).toEqual(lost.map(body => [body, true]));
  const arrived = stored.flatMap(({ body }) => (body?.startsWith(name) ? body.replaceAll('!', '') : []));
  expect(arrived).toEqual(sent.filter(text => arrived.includes(text)));
}
