import { ConversationsSelectors } from './conversations.selectors';
import { ConversationsState } from './conversations.state';
import { CloseConversation, ReadCountOfMessagesInCurrentConversation } from '../chat-conversations.actions';
import { ConversationType } from '~/core/enums/chat';
import { FeatureKind } from '~/core/enums/features';
import dayjs from '~/core/helpers/dayjs';
import { HubAddMessage, HubAddTyping, HubReadChat } from '~/hub/hub.actions';
import { aContact, aConversation, aMessage, setUpChat } from '~/testing/chat';

const idsOf = (items: { id: number }[]) => items.map(({ id }) => id);

afterEach(() => vi.useRealTimers());

it('lists who types in the open conversation, until their message arrives or three seconds after their last key', () => {
  vi.useFakeTimers();
  const { store, holdConversations, holdContacts } = setUpChat();
  holdConversations([aConversation(1)], 1);
  holdContacts([2, 3, 4].map(id => aContact(id)));
  const type = (personId: number, conversationId = 1) => store.dispatch(new HubAddTyping({ personId, conversationId }));
  const typing = () => idsOf(store.selectSnapshot(ConversationsSelectors.typing));

  type(2);
  type(3);
  type(4, 5);
  vi.advanceTimersByTime(2_000);
  type(2);
  expect(typing()).toEqual([2, 3]);
  vi.advanceTimersByTime(2_999);
  expect(typing()).toEqual([2]);
  vi.advanceTimersByTime(1);
  expect(typing()).toEqual([]);

  type(2);
  type(3);
  store.dispatch(new HubAddMessage(aMessage(1, { senderId: 2, conversationId: 1 })));
  expect(typing()).toEqual([3]);
  store.dispatch(new CloseConversation(false));
  expect(typing()).toEqual([]);
});

it('counts unread messages down to 0, and takes the hub’s number', () => {
  const { store, holdConversations } = setUpChat();
  holdConversations([aConversation(1, { unreadCount: 3 })], 1);
  const after = (action: object) => {
    store.dispatch(action);
    return store.selectSnapshot(ConversationsState.current)!;
  };
  expect(after(new ReadCountOfMessagesInCurrentConversation(2)).unreadCount).toBe(1);
  expect(after(new ReadCountOfMessagesInCurrentConversation(2)).unreadCount).toBe(0);
  const told = new HubReadChat({ conversationId: 1, unreadCount: 4 });
  const conversation = after(told);
  expect(conversation.unreadCount).toBe(4);
  expect(after(told)).toBe(conversation);
});

it.each([
  [ConversationType.Public, [1, 2, 3]],
  [ConversationType.Feature, [1, 2]],
])('knows the members of a conversation of type %i', (type, members) => {
  const { store, holdConversations, holdContacts } = setUpChat();
  holdConversations([aConversation(1, { type, personIds: [99, 3, 2, 1] })], 1);
  holdContacts([aContact(1), aContact(2), aContact(3, { programIds: [2] }), aContact(4)]);
  expect(idsOf(store.selectSnapshot(ConversationsSelectors.members))).toEqual(members);
  expect(idsOf(store.selectSnapshot(ConversationsSelectors.membersWithoutMe))).toEqual(members.slice(1));
});

it('keeps the comments of posts out of the chat', () => {
  const { store, holdConversations, holdContacts } = setUpChat();
  const comments = aConversation(9, { type: ConversationType.Feature, featureType: FeatureKind.Dashboard });
  holdConversations([comments, aConversation(1)], 9);
  holdContacts([aContact(2)]);
  expect(store.selectSnapshot(ConversationsSelectors.allProcessed)).toMatchObject([
    { isGroupHeader: true },
    { id: 1, dynamicTitle: 'Person 2' },
  ]);
  expect(store.selectSnapshot(ConversationsSelectors.current)).toBeUndefined();
  expect(store.selectSnapshot(ConversationsSelectors.currentDashboard)?.id).toBe(9);
});

it.each([
  [
    [10, 9, 8, 7, 6, 5, 4, 3, 2, 1],
    [1, 2, 3, 4, 5, 6, 7, 8],
  ],
  [[15, 13], [13]],
])('offers the newest eight of the last two weeks: of %j days ago', (days, nearest) => {
  const { store, holdConversations } = setUpChat();
  holdConversations(
    days.map(ago => aConversation(ago, { isPinned: ago > 5, lastTimeStampUtc: dayjs().subtract(ago, 'day').unix() })),
  );
  expect(idsOf(store.selectSnapshot(ConversationsSelectors.last8NearestConversations))).toEqual(nearest);
});
