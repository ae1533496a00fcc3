import { RefreshMessagesDay } from './chat-messages.actions';
import { LoadUnreadMessagesCount, UpdateConversationMessagesAfterSynchronization } from './chat.actions';
import { ChatState } from './chat.state';
import { ConversationsState } from './conversations/conversations.state';
import { HubSynchronization } from '~/hub/hub.actions';
import { aConversation, aMessage, setUpChat } from '~/testing/chat';

const hour = 3_600_000;

beforeEach(() => vi.useFakeTimers({ now: new Date(2025, 2, 5, 23) }));
afterEach(() => vi.useRealTimers());

it('asks for the unread count anew when it changes during a request', async () => {
  const { store, answer } = setUpChat();
  const ask = () => {
    store.dispatch(new LoadUnreadMessagesCount());
    return vi.advanceTimersByTimeAsync(1_000);
  };
  const reply = async (body: object | null) => {
    answer('Chat/GetUnreadCount', body);
    await vi.advanceTimersByTimeAsync(1_000);
    return store.selectSnapshot(ChatState.unreadCount);
  };
  await ask();
  await ask();
  await reply({ count: 5 });
  expect(await reply({ count: 6 })).toBe(6);
  await ask();
  expect(await reply(null)).toBe(0);
});

it('asks again for an unread count that failed', async () => {
  const { store, answer } = setUpChat();
  store.dispatch(new LoadUnreadMessagesCount());
  await vi.advanceTimersByTimeAsync(100);
  answer('Chat/GetUnreadCount', null, 502);
  await vi.advanceTimersByTimeAsync(1_100);
  answer('Chat/GetUnreadCount', { count: 5 });
  await vi.advanceTimersByTimeAsync(0);
  expect(store.selectSnapshot(ChatState.unreadCount)).toBe(5);
});

it('renews the days at each midnight, and at a synchronization after one that it slept through', () => {
  const { store, holdConversations, dispatchedOf } = setUpChat();
  holdConversations([aConversation(1, { lastTimeStampUtc: Date.now() / 1000 })], 1);
  const day = () => store.selectSnapshot(ConversationsState.current)?.day;
  const synchronize = () => store.dispatch(new HubSynchronization({ updateTime: 1 }));

  vi.advanceTimersByTime(hour - 1);
  synchronize();
  expect(day()).toBe('Today');
  vi.advanceTimersByTime(1);
  expect(day()).toBe('Yesterday');
  vi.advanceTimersByTime(24 * hour);
  expect(day()).toBe('This Week');

  vi.setSystemTime(new Date(2025, 2, 20, 9));
  synchronize();
  expect(day()).toBe('Older Messages');
  vi.advanceTimersByTime(25 * hour);
  expect(dispatchedOf(RefreshMessagesDay)).toHaveLength(4);
});

it('fetches changed messages beside the synchronization, and again with the next one when that fails', () => {
  const { start, answer, requestsTo, dispatchedOf } = setUpChat();
  const synchronize = (updateMessageIds: number[]) =>
    start(new HubSynchronization({ updateTime: 1, updateMessageIds }));
  expect(synchronize([1, 2])()).toBe('succeeded');
  answer('Chat/GetMessagesByIds', null, 500);

  synchronize([2, 3]);
  const [again] = requestsTo('Chat/GetMessagesByIds');
  expect(again.request.body).toEqual({ ids: [1, 2, 3] });
  again.flush([aMessage(1)]);
  expect(dispatchedOf(UpdateConversationMessagesAfterSynchronization)).toMatchObject([
    { messages: [{ indexNumber: 1 }] },
  ]);

  synchronize([]);
  expect(requestsTo('Chat/GetMessagesByIds')).toEqual([]);
});
