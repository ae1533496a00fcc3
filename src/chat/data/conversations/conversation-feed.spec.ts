import { ConversationsState } from './conversations.state';
import * as ChatConversationsActions from '../chat-conversations.actions';
import { LoadMissedMessages } from '../chat-messages.actions';
import { ConversationType } from '~/core/enums/chat';
import { FeatureKind } from '~/core/enums/features';
import type { Conversation } from '~/core/models/conversation';
import { HubConnectionStatus } from '~/hub/hub-connection-status';
import * as HubActions from '~/hub/hub.actions';
import { aConversation, setUpChat } from '~/testing/chat';
import { UpdateActiveMeeting } from '~/video-call/data/meeting-video-call.actions';

const { CloseConversation, LoadAllChatConversations, LoadAllDashboardConversations } = ChatConversationsActions;
const list = 'Chat/GetChatConversations?onlyLocal=false';
const comments = (id: number) =>
  aConversation(id, { type: ConversationType.Feature, featureType: FeatureKind.Dashboard });

function setUp() {
  const chat = setUpChat();
  const { store } = chat;
  const all = () => store.selectSnapshot(ConversationsState.allNotFiltered);
  return {
    ...chat,
    all,
    ids: () => all().map(({ id }) => id),
    update: (conversation: Conversation) => store.dispatch(new HubActions.HubUpdateConversation(conversation)),
    synchronize: (...conversations: Conversation[]) =>
      store.dispatch(new HubActions.HubSynchronization({ updateTime: 1, conversations })),
  };
}

describe('loading', () => {
  it('asks once, however many want the list, and keeps the comments of posts', () => {
    const { store, http, answer, holdChat, all, ids } = setUp();
    holdChat({ conversations: { all: [comments(9)] } });
    store.dispatch([new LoadAllChatConversations(), new LoadAllChatConversations()]);
    answer(list, [aConversation(1, { programId: 2 })]);
    store.dispatch(new LoadAllChatConversations());

    http.verify();
    expect(ids()).toEqual([9, 1]);
    expect(all()[1].teamName).toBe('Owls');
  });

  it('asks again after a failure, also when the hub has brought a conversation since', () => {
    const { store, start, answer, update, ids, errorToasts } = setUp();
    const outcome = start(new LoadAllChatConversations());
    answer(list, null, 500);
    expect(outcome()).toBe('failed');
    expect(store.selectSnapshot(ConversationsState.conversationsInLoading)).toBe(false);

    update(aConversation(2));
    expect(ids()).toEqual([2]);
    store.dispatch(new LoadAllChatConversations());
    answer(list, [aConversation(1), aConversation(2)]);
    expect(ids()).toEqual([1, 2]);
    expect(errorToasts()).toEqual([]);
  });

  it('asks only for the comments that it lacks, and holds each once', () => {
    const { store, requestsTo, holdConversations, ids } = setUp();
    holdConversations([comments(7)]);
    for (const wanted of [[7], [7, 8], [8]]) store.dispatch(new LoadAllDashboardConversations(wanted));
    const requests = requestsTo('Chat/GetDashboardConversations');
    expect(requests.map(({ request }) => request.body.conversationIds)).toEqual([[8], [8]]);
    requests.forEach(request => request.flush([comments(8)]));
    expect(ids()).toEqual([7, 8]);
  });
});

describe('the hub', () => {
  it('is not heard before a load', () => {
    const { update, ids } = setUp();
    update(aConversation(1));
    expect(ids()).toEqual([]);
  });

  it('puts a new conversation first and a known one in its place', () => {
    const { holdConversations, update, all, ids, dispatchedOf } = setUp();
    holdConversations([aConversation(1), aConversation(2)]);
    update(aConversation(3));
    update(aConversation(2, { title: 'Kit' }));
    expect(ids()).toEqual([3, 1, 2]);
    expect(all()[2]).toMatchObject({ title: 'Kit', teamName: 'Hawks' });
    expect(dispatchedOf(UpdateActiveMeeting).map(({ payload }) => payload.id)).toEqual([2]);
  });

  it('leaves the last index number alone while a phone waits for its synchronization', () => {
    const { hold, holdConversations, update, all } = setUp();
    holdConversations([aConversation(1, { lastIndexNumber: 4 })]);
    hold({ realmSyncState: { holdChatsLastIndex: true } });
    update(aConversation(1, { lastIndexNumber: 9, unreadCount: 5 }));
    expect(all()[0]).toMatchObject({ lastIndexNumber: 4, unreadCount: 5 });
  });

  it.each([
    ['hides the open one', 1, new HubActions.HubUpdateConversation(aConversation(1, { isHide: true })), [true]],
    ['hides another one', 9, new HubActions.HubUpdateConversation(aConversation(1, { isHide: true })), []],
    ['deletes the open one', 1, new HubActions.HubDeleteConversation(1), [true]],
    ['deletes the open comments', 9, new HubActions.HubDeleteConversation(9), [false]],
    ['deletes another one', 1, new HubActions.HubDeleteConversation(9), []],
  ])('%s', (_, openId, action, navigations) => {
    const { store, holdConversations, dispatchedOf } = setUp();
    holdConversations([aConversation(1), comments(9)], openId);
    store.dispatch(action);
    expect(dispatchedOf(CloseConversation).map(({ shouldNavigate }) => shouldNavigate)).toEqual(navigations);
    expect(store.selectSnapshot(ConversationsState.currentId)).toBe(navigations.length ? null : openId);
  });
});

describe('a synchronization', () => {
  it('adds, replaces and removes', () => {
    const { holdConversations, synchronize, ids } = setUp();
    holdConversations([1, 2, 3].map(id => aConversation(id)));
    synchronize(aConversation(1), aConversation(2, { isPermanentlyDeleted: true }), aConversation(4));
    expect(ids()).toEqual([3, 1, 4]);
  });

  it('brings back no conversation that the hub has just deleted, unless the hub was away since', () => {
    const { store, holdConversations, synchronize, ids } = setUp();
    holdConversations([aConversation(1)]);
    store.dispatch(new HubActions.HubDeleteConversation(1));
    synchronize(aConversation(1));
    expect(ids()).toEqual([]);

    store.dispatch(new HubActions.HubSetStatus(HubConnectionStatus.Reconnecting));
    synchronize(aConversation(1));
    expect(ids()).toEqual([1]);
  });

  it('undoes no count that the hub told since it is connected', () => {
    const { store, holdConversations, synchronize, all } = setUp();
    holdConversations([aConversation(1, { unreadCount: 5 })]);
    const unreadAfterReply = () => {
      synchronize(aConversation(1, { unreadCount: 5 }));
      return all()[0].unreadCount;
    };
    store.dispatch(new HubActions.HubReadChat({ conversationId: 1, unreadCount: 0 }));
    expect(unreadAfterReply()).toBe(0);
    store.dispatch(new HubActions.HubSetStatus(HubConnectionStatus.Reconnecting));
    expect(unreadAfterReply()).toBe(5);
  });

  it.each([
    ['an older record', { updateTime: 9, lastIndexNumber: 4 }, { title: 'held', lastIndexNumber: 5 }],
    ['an older one with more messages', { updateTime: 9, lastIndexNumber: 6 }, { title: 'held', lastIndexNumber: 6 }],
    ['one of the same second', { updateTime: 10, lastIndexNumber: 5 }, { title: 'received' }],
    ['one of the same second with fewer messages', { updateTime: 10, lastIndexNumber: 4 }, { title: 'held' }],
    ['a newer one with fewer', { updateTime: 11, lastIndexNumber: 4 }, { title: 'received', lastIndexNumber: 5 }],
  ])('undoes nothing by %s', (_, received, kept) => {
    const { holdConversations, synchronize, all } = setUp();
    holdConversations([aConversation(1, { title: 'held', updateTime: 10, lastIndexNumber: 5 })]);
    synchronize(aConversation(1, { title: 'received', ...received }));
    expect(all()).toMatchObject([kept]);
  });

  it.each([{ isPermanentlyDeleted: true }, { isHide: true }, { personIds: [2] }])(
    'closes the open conversation that comes as %o',
    fields => {
      const { holdConversations, synchronize, dispatchedOf } = setUp();
      holdConversations([aConversation(1, { updateTime: 10, lastIndexNumber: 5 })], 1);
      synchronize(aConversation(1, { updateTime: 11, ...fields }));
      expect(dispatchedOf(CloseConversation)).toEqual([new CloseConversation(true)]);
      expect(dispatchedOf(LoadMissedMessages)).toEqual([]);
    },
  );

  it.each([
    ['when the number has risen', 5],
    ['also when the hub has raised it first', 8],
  ])('has the missed messages of the open conversation loaded %s', (_, lastIndexNumber) => {
    const { holdConversations, synchronize, dispatchedOf } = setUp();
    holdConversations([aConversation(1, { lastIndexNumber })], 1);
    synchronize(aConversation(1, { lastIndexNumber: 8 }));
    expect(dispatchedOf(LoadMissedMessages)).toEqual([new LoadMissedMessages(1, lastIndexNumber, 8, lastIndexNumber)]);
  });
});
