import type { TestRequest } from '@angular/common/http/testing';
import {
  LoadLastMessages,
  LoadMessagesAfterMessageWithIndex,
  LoadMessagesBeforeMessageWithIndex,
} from '../chat-messages.actions';
import { held } from './held-messages';
import { firstIndex, lastIndex } from './message-runs';
import type { ChatMessage } from '~/core/models/chat-message';
import { MessageReaction } from '~/core/models/message-reaction';
import { SynchronizationData } from '~/core/models/synchronization-data';
import * as HubActions from '~/hub/hub.actions';
import { aConversation, aMessage } from '~/testing/chat';
import { anEcho, breakOff, messages, setUpHistory, span } from '~/testing/chat-history';

/** Conversation 1 as a server keeps it. */
class Server {
  readonly messages = messages(1, 30);
  /** What the hub has yet to bring; none while it is cut. */
  events: object[] | null = [];
  private readonly changedIds = new Set<number>();
  private changes = 0;

  write(fields?: Partial<ChatMessage>) {
    const message = aMessage(this.messages.length + 1, fields);
    this.messages.push(message);
    this.events?.push(new HubActions.HubAddMessage(message), new HubActions.HubUpdateConversation(this.conversation()));
  }

  edit(place: number) {
    const message = this.change(place, { body: `Edit ${this.changes}` });
    this.events?.push(new HubActions.HubUpdateMessage(message));
  }

  react(place: number) {
    const { id: messageId, reactions = [] } = this.messages[place];
    const reaction = new MessageReaction({ id: this.changes, messageId });
    this.change(place, { reactions: [reaction, ...reactions] });
    this.events?.push(new HubActions.HubAddMessageReaction(reaction));
  }

  reconnect() {
    const data = { conversations: [this.conversation()], updateMessageIds: [...this.changedIds] };
    this.changedIds.clear();
    this.events = [];
    return new HubActions.HubSynchronization(new SynchronizationData(data));
  }

  /** The hub has brought all that there was. */
  noteDelivery() {
    if (this.events?.length === 0) this.changedIds.clear();
  }

  answer({ request: { url, body } }: TestRequest) {
    const query = new URL(url, 'http://server').searchParams;
    const value = (name: string) => Number(query.get(name));
    const [index, count] = [value('indexNumber'), value('maxVisibleMessages')];
    const between = (from: number, to: number) => this.messages.slice(Math.max(from, 0), to);
    if (url.includes('ByIds')) return this.messages.filter(({ id }) => body.ids.includes(id));
    if (url.includes('chatId=2')) return [];
    if (url.includes('Before')) return between(index - 1 - count, index - 1);
    if (url.includes('After')) return between(index, index + count);
    if (url.includes('Period')) return between(value('fromIndex') - 1, value('toIndex'));
    const place = this.messages.findIndex(({ uuid }) => uuid === query.get('muid'));
    return place < 0 ? this.messages.slice(-count) : between(place - 2, place + 2);
  }

  private change(place: number, fields: Partial<ChatMessage>) {
    this.changes += 1;
    this.changedIds.add(this.messages[place].id);
    return (this.messages[place] = aMessage(place + 1, { ...this.messages[place], ...fields }));
  }

  private conversation() {
    return aConversation(1, { lastIndexNumber: this.messages.length });
  }
}

function dice(seed: number) {
  return (sides: number) => (seed = (seed * 48_271) % 2_147_483_647) % sides;
}

const gist = (list: ChatMessage[]) =>
  list.map(({ indexNumber, body, reactions }) => [indexNumber, body, reactions?.map(({ id }) => id).sort()]);

describe('replies, hub events and cuts in any order', () => {
  beforeEach(() => {
    for (const method of ['dir', 'error', 'groupCollapsed'] as const) vi.spyOn(console, method).mockReturnValue();
  });
  afterEach(() => vi.restoreAllMocks());

  it.each(span(1, 30))('leave the server’s messages, each once and without a hole: seed %i', seed => {
    const roll = dice(seed * 7919);
    const server = new Server();
    const chat = setUpHistory({ lastIndexNumber: 30 });
    const { start, state } = chat;
    const waiting: { request: TestRequest; reply?: ChatMessage[] }[] = [];
    const lost: string[] = [];
    let echoes = 0;

    const shown = () => state().currentMessages;
    const anyPlace = () => server.messages.length - 1 - roll(roll(2) ? 8 : server.messages.length);
    const collect = () => waiting.push(...chat.pageRequests().map(request => ({ request })));
    const takeAny = () => waiting.splice(roll(waiting.length || 1), 1).at(0);
    const prepare = (entry?: (typeof waiting)[number]) => entry && (entry.reply ??= server.answer(entry.request));
    const deliver = (entry = takeAny()) => entry?.request.flush(prepare(entry)!);
    const tell = () => {
      for (const event of server.events?.splice(0, 1 + roll(3)) ?? []) start(event);
      server.noteDelivery();
    };
    const send = () => {
      const uuid = `echo-${echoes++}`;
      chat.holdMessages([...held(state(), 1), anEcho(uuid)]);
      if (roll(4)) server.write({ uuid });
      else lost.push(uuid);
    };
    const pageBack = () => start(new LoadMessagesBeforeMessageWithIndex(1, firstIndex(shown()), false, true));
    const pageOn = () => start(new LoadMessagesAfterMessageWithIndex(1, lastIndex(shown())));
    const jump = () => start(new LoadLastMessages(1, false, 0, true, server.messages[anyPlace()].uuid));
    const whenShown = (step: () => unknown) => () => lastIndex(shown()) && step();

    const steps: [weight: number, step: () => unknown][] = [
      [6, () => server.write()],
      [2, send],
      [4, () => server.edit(anyPlace())],
      [3, () => server.react(anyPlace())],
      [14, tell],
      [5, () => prepare(waiting[roll(waiting.length || 1)])],
      [5, () => deliver()],
      [2, () => waiting.length && breakOff(takeAny()!.request)],
      [2, () => (server.events = null)],
      [4, () => server.events ?? start(server.reconnect())],
      [2, whenShown(pageBack)],
      [2, whenShown(pageOn)],
      [1, whenShown(jump)],
      [1, () => chat.open(2)],
      [2, () => chat.open(1)],
    ];
    const pool = steps.flatMap(([weight, step]) => Array<() => unknown>(weight).fill(step));
    const settle = () => {
      for (collect(); waiting.length; collect()) deliver();
    };

    chat.open();
    for (let turn = 0; turn < 300; turn++) {
      collect();
      pool[roll(pool.length)]();
      const stored = held(state(), 1).flatMap(({ indexNumber }) => indexNumber ?? []);
      expect(stored).toEqual([...new Set(stored)].sort((a, b) => a - b));
    }

    if (chat.store.snapshot().chatState.conversations.currentId !== 1) chat.open(1);
    settle();
    start(server.reconnect());
    settle();
    const [from, to] = [firstIndex(shown()), lastIndex(shown())];
    expect(gist(shown().filter(({ id }) => id))).toEqual(gist(server.messages.slice(from - 1, to)));
    if (state().isLastCurrentMessageLoaded) expect(to).toBe(server.messages.length);

    for (let page = 0; page < server.messages.length / 4; page++) {
      pageBack();
      pageOn();
      settle();
    }
    expect(gist(shown().slice(0, server.messages.length))).toEqual(gist(server.messages));
    expect(chat.shown().slice(server.messages.length)).toEqual(lost);
  });
});
