import { CloseConversation, OpenConversation } from '../chat-conversations.actions';
import {
  LoadConversationMessages,
  LoadLastMessages,
  LoadLocalMessages,
  LoadMessages,
  LoadMessagesAfterMessageWithIndex,
  LoadMessagesBeforeMessageWithIndex,
  LoadMissedMessages,
  ReadConversation,
  RefreshMessagesDay,
  ReloadConversationMessages,
  UpdateCurrentMessages,
} from '../chat-messages.actions';
import { HubAddMessage } from '~/hub/hub.actions';
import { aMessage } from '~/testing/chat';
import { anEcho, breakOff, messages, setUpHistory, span } from '~/testing/chat-history';

const unread = { isUnread: true };
const before = (index: number) => new LoadMessagesBeforeMessageWithIndex(1, index, false, true, 0);
const after = (index: number) => new LoadMessagesAfterMessageWithIndex(1, index, false);

describe('opening a conversation', () => {
  it('takes the latest page from the server, in order, with its marks and copies', () => {
    const { open, asked, shown, state } = setUpHistory({ lastIndexNumber: 9 });
    const outcome = open();
    asked('GetLastMessages?chatId=1&maxVisibleMessages=4&onlyLocal=false&considerUnread=true').flush([
      aMessage(9, unread),
      aMessage(7, { isEmail: true }),
      aMessage(8, unread),
    ]);

    expect([outcome(), shown()]).toEqual(['succeeded', [7, 8, 9]]);
    expect(state().currentMessages.map(message => message.isFirstUnreadMessage)).toEqual([false, true, false]);
    expect(state()).toMatchObject({ sentEmailIds: new Set([aMessage(7).uuid]), isLastCurrentMessageLoaded: true });
  });

  it.each([
    ['all is read', 31, span(23, 30), true],
    ['only the newest is unread', 30, span(23, 30), true],
    ['few are unread', 27, span(23, 30), true],
    ['many are unread', 12, span(10, 17), false],
    ['all is unread', 1, span(1, 8), false],
  ])('asks for nothing that is held when %s', (_, firstUnread, window, isAtEnd) => {
    const { holdMessages, open, shown, pageRequests, state } = setUpHistory({ lastIndexNumber: 30 });
    holdMessages([...messages(1, firstUnread - 1), ...messages(firstUnread, 30, unread)]);
    open();
    expect([shown(), state().isLastCurrentMessageLoaded, pageRequests()]).toEqual([window, isAtEnd, []]);
  });

  it('shows deleted messages without counting them', () => {
    const { holdMessages, open, shown } = setUpHistory({ lastIndexNumber: 20 });
    holdMessages([...messages(1, 17), ...messages(18, 19, { isDeleted: true }), aMessage(20)]);
    open();
    expect(shown()).toEqual(span(11, 20));
  });

  it('shows a short list at once and fills it up, unless it is the whole conversation', () => {
    const { holdMessages, open, asked, shown, pageRequests } = setUpHistory({ lastIndexNumber: 7 });
    holdMessages(messages(5, 7));
    expect([open()(), shown()]).toEqual(['succeeded', [5, 6, 7]]);
    asked('GetMessagesBefore?chatId=1&indexNumber=5&maxVisibleMessages=4').flush(messages(1, 4));
    open();
    expect([shown(), pageRequests()]).toEqual([span(1, 7), []]);
  });

  it('asks only for the unread messages that the window lacks', () => {
    const { holdMessages, open, asked, shown } = setUpHistory({ lastIndexNumber: 50 });
    holdMessages([...messages(1, 10), ...messages(11, 12, unread)]);
    const outcome = open();
    asked('GetMessagesAfter?chatId=1&indexNumber=12&maxVisibleMessages=4').flush(messages(13, 16, unread));
    expect([outcome(), shown()]).toEqual(['succeeded', span(9, 16)]);
  });

  it('replaces a read list that has fallen behind, but keeps its echoes', () => {
    const { holdMessages, openWith, shown } = setUpHistory({ lastIndexNumber: 50 });
    holdMessages([...messages(1, 10), anEcho('lost'), anEcho('stored')]);
    openWith([...messages(47, 49), aMessage(50, { uuid: 'stored' })]);
    expect(shown()).toEqual([47, 48, 49, 50, 'lost']);
  });

  it('opens around an old message, and neither reads nor fetches what is newer', () => {
    const chat = setUpHistory({ lastIndexNumber: 900, unreadCount: 3 });
    chat.openWith(messages(897, 900, unread));
    chat.holdMessages([...messages(897, 900), anEcho('lost')]);
    chat.open(1, 'old');
    expect([chat.shown(), chat.heldOf()]).toEqual([[], ['lost']]);

    chat.store.dispatch(new ReloadConversationMessages());
    chat.asked('GetLastMessages').flush(messages(20, 23));
    chat.store.dispatch(new HubAddMessage(aMessage(901)));
    expect([chat.shown(), chat.heldOf()]).toEqual([span(20, 23), [...span(20, 23), 'lost']]);
    expect([chat.dispatchedOf(ReadConversation), chat.pageRequests()]).toEqual([[], []]);
  });

  it.each([
    ['corrects an unread count that no message bears out', () => undefined, 1],
    ['but not of a conversation that was left', (chat: Chat) => chat.holdChat({ conversations: { currentId: 2 } }), 0],
    ['nor for a message newer than the page', (chat: Chat) => chat.start(new HubAddMessage(aMessage(10, unread))), 0],
  ])('%s', (_, meanwhile, reads) => {
    const chat = setUpHistory({ lastIndexNumber: 9, unreadCount: 2 });
    chat.open();
    meanwhile(chat);
    chat.asked('GetLastMessages').flush(messages(6, 9));
    expect(chat.dispatchedOf(ReadConversation)).toHaveLength(reads);
  });

  it('lets the later of two wishes place the window, whichever is answered last', () => {
    const { start, openWith, asked, shown } = setUpHistory({ lastIndexNumber: 90 });
    openWith(messages(83, 90));
    start(new LoadLastMessages(1, false, 0, true, 'old'));
    start(new LoadConversationMessages(1, false));
    asked('GetLastMessages').flush(messages(20, 23));
    expect(shown()).toEqual(span(83, 90));
  });

  it.each([
    ['synchronization', new LoadMissedMessages(1, 9, 9, 9)],
    ['message', new HubAddMessage(aMessage(10))],
  ])('fails without a toast, and is tried again at the next %s', (_, next) => {
    const { open, asked, start, state, errorToasts } = setUpHistory({ lastIndexNumber: 9 });
    const outcome = open(1, 'wanted');
    breakOff(asked('GetLastMessages'));
    expect([outcome(), state().firstLoad, errorToasts()]).toEqual(['failed', 'failed', []]);
    start(next);
    expect(asked('GetLastMessages').request.url).toContain('muid=wanted');
  });

  it('reloads only a window that shows nothing stored', () => {
    const { openWith, holdChat, start, pageRequests } = setUpHistory({ lastIndexNumber: 9 });
    openWith(messages(6, 9));
    start(new ReloadConversationMessages());
    expect(pageRequests()).toEqual([]);
    holdChat({ messages: { all: [], currentMessages: [anEcho('a')] } });
    start(new ReloadConversationMessages());
    expect(pageRequests()).toHaveLength(1);
  });

  it.each([
    ['enough are held', 1, 9, 0],
    ['too few are held', 4, 9, 1],
    ['the held ones have fallen behind', 1, 8, 1],
  ])('loads the comments of a post when %s', (_, from, to, requests) => {
    const { holdMessages, holdChat, start, requestsTo, shown } = setUpHistory({ lastIndexNumber: 9 });
    holdMessages(messages(from, to));
    holdChat({ conversations: { currentId: 1 } });
    start(new LoadMessages(1, 7, false));
    expect(requestsTo('Chat/GetLastMessages?chatId=1&maxVisibleMessages=7')).toHaveLength(requests);
    expect(shown()).toEqual(requests ? [] : span(2, 9));
  });
});

describe('paging', () => {
  it('goes back through what is held, then through the server, to the marked first message', () => {
    const { holdMessages, open, start, asked, shown, state, pageRequests } = setUpHistory({
      lastIndexNumber: 30,
      initialMessageIndexNumber: 12,
    });
    holdMessages(messages(17, 30).with(3, aMessage(20, { isDeleted: true })));
    open();
    start(before(23));
    expect([shown(), pageRequests()]).toEqual([span(18, 30), []]);

    start(before(18));
    asked('GetMessagesBefore?chatId=1&indexNumber=18').flush(messages(14, 17));
    start(before(14));
    asked('GetMessagesBefore?chatId=1&indexNumber=14').flush([aMessage(13)]);
    expect(shown()).toEqual(span(13, 30));
    expect(state().currentMessages.filter(message => message.isFirstMessageOfConversation)).toMatchObject([
      { indexNumber: 13 },
    ]);
  });

  it('goes forward through what is held, then through the server, to the newest message', () => {
    const { holdMessages, open, start, asked, shown, state, pageRequests } = setUpHistory({ lastIndexNumber: 15 });
    holdMessages([...messages(1, 13, unread), anEcho('lost')]);
    open();
    start(after(8));
    expect([shown(), pageRequests()]).toEqual([span(1, 12), []]);

    start(after(12));
    asked('GetMessagesAfter?chatId=1&indexNumber=12&maxVisibleMessages=4').flush(messages(13, 15));
    start(after(15));
    expect([shown(), pageRequests()]).toEqual([[...span(1, 15), 'lost'], []]);
    expect(state().isLastCurrentMessageLoaded).toBe(true);
  });

  it('asks the device alone for local messages', () => {
    const { openWith, start, asked } = setUpHistory({ lastIndexNumber: 50 });
    openWith(messages(20, 23), 'old');
    start([new LoadLocalMessages(2), new LoadLocalMessages(1)]);
    expect(asked('GetMessagesAfter').request.url).toContain('indexNumber=23&maxVisibleMessages=4&onlyLocal=true');
  });

  it.each([
    [before(20), 'GetMessagesBefore', messages(16, 19), span(16, 23)],
    [after(23), 'GetMessagesAfter', messages(24, 27), span(20, 27)],
    [new LoadLastMessages(1, false, 0, true), 'GetLastMessages', messages(47, 50), span(47, 50)],
  ])('stores a slow page, but never shows it in the next conversation: %#', (load, path, page, list) => {
    const { openWith, start, asked, shown, heldOf } = setUpHistory({ lastIndexNumber: 50 });
    openWith(messages(20, 23), 'old');
    start(load);
    const slow = asked(path);
    openWith(messages(1, 2, { conversationId: 2 }));
    slow.flush(page);
    expect([shown(), heldOf(1)]).toEqual([[1, 2], list]);
  });

  it('drops a page when the list has jumped elsewhere meanwhile', () => {
    const { openWith, start, asked, heldOf } = setUpHistory({ lastIndexNumber: 50 });
    openWith(messages(47, 50));
    start(before(47));
    openWith(messages(20, 23), 'old');
    asked('GetMessagesBefore').flush(messages(43, 46));
    expect(heldOf()).toEqual(span(20, 23));
  });
});

describe('the window', () => {
  afterEach(() => vi.useRealTimers());

  it.each([
    ['closing', new CloseConversation(false), 1],
    ['opening another conversation', new OpenConversation(2), 0],
  ])('is let go by %s', (_, action, sentIds) => {
    const { openWith, holdChat, start, state, heldOf } = setUpHistory({ lastIndexNumber: 1 });
    openWith([aMessage(1, { isSms: true })]);
    holdChat({ messages: { editingIds: new Set([1]) } });
    start(action);
    // Whoever comes back finds what was being corrected.
    const editingIds = new Set([1]);
    expect(state()).toMatchObject({ currentMessages: [], isLastCurrentMessageLoaded: false, editingIds });
    expect([state().sentSmsIds.size, heldOf()]).toEqual([sentIds, [1]]);
  });

  it('stays when a link leads to the message that is in focus', () => {
    const { openWith, holdChat, start, shown } = setUpHistory({ lastIndexNumber: 2 });
    openWith(messages(1, 2));
    holdChat({ conversations: { messageUid: 'linked' } });
    start(new OpenConversation(1, 'linked'));
    expect(shown()).toEqual([1, 2]);
  });

  it.each([
    ['from its first message on', messages(1, 9), span(3, 9)],
    ['as the newest message when its first is gone', messages(7, 9), [9]],
  ])('is rebuilt %s', (_, list, window) => {
    const { openWith, holdMessages, start, shown } = setUpHistory({ lastIndexNumber: 9 });
    openWith(messages(3, 4), 'old');
    holdMessages(list);
    start(new UpdateCurrentMessages());
    expect(shown()).toEqual(window);
  });

  it('stops calling yesterday "today", also where nobody looks', () => {
    vi.setSystemTime(aMessage(1).createTime * 1000);
    const { openWith, holdMessages, start, state } = setUpHistory({ lastIndexNumber: 1 });
    holdMessages([aMessage(1, { conversationId: 2 })]);
    openWith([aMessage(1)]);
    const days = () =>
      [state().currentMessages, ...state().all.map(entry => entry.messages)].map(([m]) => m.messageDay);
    expect(days()).toEqual(['today', 'today', 'today']);

    vi.setSystemTime(Date.now() + 86_400_000);
    start(new RefreshMessagesDay());
    expect(days()).not.toContain('today');
  });
});

type Chat = ReturnType<typeof setUpHistory>;
