import { OpenConversation } from '../chat-conversations.actions';
import * as ChatMessagesActions from '../chat-messages.actions';
import { ConversationsState } from '../conversations/conversations.state';
import { MessageType } from '~/core/enums/chat';
import type { ChatMessage } from '~/core/models/chat-message';
import { HubConnectionStatus } from '~/hub/hub-connection-status';
import { aMessage } from '~/testing/chat';
import { breakOff, setUpOpenChat } from '~/testing/open-chat';

const unreadOf = (messages: ChatMessage[]) => messages.filter(({ isUnread }) => isUnread).map(m => m.indexNumber);
const see = (...keys: string[]) => new ChatMessagesActions.ChatMessagesReadMessages(new Set(keys));

function setUp(lastIndexNumber = 4) {
  const messages = [1, 2, 3, 4].map(index =>
    aMessage(index, { isUnread: true, messageType: index === 3 ? MessageType.Acknowledge : MessageType.Conversation }),
  );
  return setUpOpenChat(messages, { unreadCount: 4, lastIndexNumber });
}

describe('reading', () => {
  it('marks everything up to the newest seen message, and counts the seen ones that ask for nothing', () => {
    const { store, request, held, shown, errorToasts } = setUp();
    store.dispatch(see('uuid-100002', '100003'));
    expect([unreadOf(held()), unreadOf(shown())]).toEqual([[4], [4]]);
    expect(store.selectSnapshot(ConversationsState.current)?.unreadCount).toBe(3);
    const report = request('Message/ReadMessages?conversationId=1');
    expect(report.request.body).toBe(3);
    breakOff(report);
    expect(errorToasts()).toEqual([]);
  });

  it.each<[string, (chat: ReturnType<typeof setUp>) => void]>([
    ['the next opening', ({ store }) => store.dispatch(new OpenConversation(2))],
    [
      'the next connection',
      ({ hold, loseHub }) => {
        loseHub();
        hold({ hubState: { status: HubConnectionStatus.Connected } });
      },
    ],
  ])('is reported again at %s when the report was lost', async (_, happen) => {
    const chat = setUp();
    const { store, request, requestsTo } = chat;
    store.dispatch(see('100003'));
    breakOff(request('Message/ReadMessages'));
    store.dispatch(see('100001'));
    request('Message/ReadMessages').flush(null);

    happen(chat);
    const again = await vi.waitFor(() => request('Message/ReadMessages?conversationId=1'));
    expect(again.request.body).toBe(3);
    again.flush(null);
    store.dispatch(new OpenConversation(1));
    expect(requestsTo('Message/ReadMessages')).toEqual([]);
  });

  it('reads nothing for unknown messages, and nothing on a paused device', () => {
    const { store, http, held, hold } = setUp();
    store.dispatch(see('unknown'));
    hold({ platformState: { devicePaused: true } });
    store.dispatch([see('100002'), new ChatMessagesActions.ReadConversation(1)]);
    expect(unreadOf(held())).toEqual([1, 2, 3, 4]);
    http.verify();
  });
});

describe('going to the latest message', () => {
  const goToLatest = new ChatMessagesActions.GoToTheLatestMessageOfConversation(1);

  it('shows it at once when it is held', () => {
    const { start, holdChat, held, request, shown, state } = setUp();
    holdChat({ messages: { currentMessages: held().slice(0, 2), isLastCurrentMessageLoaded: false } });
    const outcome = start(goToLatest);
    expect([shown().length, unreadOf(shown()), state().isLastCurrentMessageLoaded]).toEqual([4, [], true]);
    breakOff(request('Chat/ReadConversation?id=1'));
    expect(outcome()).toBe('succeeded');
  });

  it('otherwise asks for the last page, after the server has marked everything read', () => {
    const { start, request, requestsTo, shown, state } = setUp(90);
    const outcome = start(goToLatest);
    expect(requestsTo('Chat/GetLastMessages')).toEqual([]);
    request('Chat/ReadConversation?id=1').flush({});
    request('Chat/GetLastMessages').flush([aMessage(90)]);
    expect([outcome(), shown()[0].indexNumber, state().isLastCurrentMessageLoaded]).toEqual(['succeeded', 90, true]);
  });

  it('does not claim to be at the end when that page fails', () => {
    const { start, request, state } = setUp(90);
    const outcome = start(goToLatest);
    request('Chat/ReadConversation').flush({});
    breakOff(request('Chat/GetLastMessages'));
    expect([outcome(), state().isLastCurrentMessageLoaded]).toEqual(['succeeded', false]);
  });
});
