import { OpenConversation } from '../chat-conversations.actions';
import { RemoveReadConfirmationRequest } from '../chat-message-attachments.actions';
import * as ChatMessagesActions from '../chat-messages.actions';
import { ChatLayoutState } from '../layout/chat-layout.state';
import { MessageType, SharedLocationResponse } from '~/core/enums/chat';
import type { ChatMessage } from '~/core/models/chat-message';
import { HubConnectionStatus } from '~/hub/hub-connection-status';
import { HubAddMessage, HubReadMessage } from '~/hub/hub.actions';
import { aMessage } from '~/testing/chat';
import { breakOff, setUpOpenChat } from '~/testing/open-chat';

const aRequest = (index: number, fields: Partial<ChatMessage> = {}) =>
  aMessage(index, { messageType: MessageType.Checkin, ...fields });
const update = (...messages: ChatMessage[]) => new ChatMessagesActions.UpdateMessagesWithRequiredAction(messages);

function setUp() {
  const chat = setUpOpenChat([aRequest(1)]);
  chat.store.dispatch(update(aRequest(1)));
  return { ...chat, waiting: () => chat.state().requiredActions.map(({ indexNumber }) => indexNumber) };
}

describe('open requests', () => {
  it('are those of the conversation that has been opened', async () => {
    const { store, http, request, waiting, state } = setUp();
    store.dispatch(new ChatMessagesActions.GetMessagesWithRequiredAction(1));
    const late = request('Chat/GetRequiredActions?chatId=1');
    store.dispatch(new OpenConversation(2));
    expect(waiting()).toEqual([]);
    for (const load of http.match(() => true)) load.flush(null);

    const own = await vi.waitFor(() => request('Chat/GetRequiredActions?chatId=2'));
    own.flush([aRequest(7, { conversationId: 2 })]);
    late.flush([aRequest(1)]);
    expect(state().requiredActions).toMatchObject([{ indexNumber: 7, sender: { id: 2 } }]);
  });

  it('are asked for when a failed opening has been made up for', async () => {
    const { store, http, request, start } = setUp();
    const opening = start(new OpenConversation(2));
    breakOff(request('Chat/GetLastMessages'));
    for (const load of http.match(() => true)) if (!load.cancelled) load.flush(null);
    await vi.waitFor(() => expect(opening()).toBe('failed'));

    store.dispatch(new ChatMessagesActions.ReloadConversationMessages());
    request('Chat/GetLastMessages').flush([]);
    await vi.waitFor(() => request('Chat/GetRequiredActions?chatId=2'));
  });

  it('are asked for again when the hub is back', () => {
    const { hold, loseHub, request } = setUp();
    loseHub();
    hold({ hubState: { status: HubConnectionStatus.Connected } });
    request('Chat/GetRequiredActions?chatId=1');
  });

  it('keep what the hub told while they were being loaded', () => {
    const { store, request, waiting } = setUp();
    store.dispatch([
      new ChatMessagesActions.GetMessagesWithRequiredAction(1),
      new HubAddMessage(aRequest(2)),
      new HubReadMessage({ conversationId: 1, messageId: 100001 }),
    ]);
    request('Chat/GetRequiredActions').flush([aRequest(1)]);
    expect(waiting()).toEqual([2]);
  });

  it.each([
    ['a new request', aRequest(2, { messageType: MessageType.Acknowledge }), [1, 2]],
    ['an edited one', aRequest(1, { body: 'Edited' }), [1]],
    ['an answered one', aRequest(1, { isConfirmed: true }), []],
    ['a deleted one', aRequest(1, { isDeleted: true }), []],
    ['one that was taken back', aMessage(1), []],
    ['an own one', aRequest(2, { senderId: 1 }), [1]],
    ['one of another conversation', aRequest(2, { conversationId: 2 }), [1]],
  ])('follow %s', (_, message, expected) => {
    const { store, waiting } = setUp();
    store.dispatch(update(message));
    expect(waiting()).toEqual(expected);
  });

  it('close the results of a request that is taken back, and of no other', () => {
    const { store, start, state } = setUp();
    const panel = () => [store.selectSnapshot(ChatLayoutState.isSidenavOpen), state().selectedReadConfirmation?.id];
    start([new ChatMessagesActions.OpenConfirmationPanel(aMessage(1)), new RemoveReadConfirmationRequest(5)]);
    expect(panel()).toEqual([true, 100001]);
    start(new RemoveReadConfirmationRequest(100001));
    expect(panel()).toEqual([false, undefined]);
  });
});

describe('answering a request for the position', () => {
  function answer(response: SharedLocationResponse) {
    const chat = setUp();
    const outcome = chat.start(new ChatMessagesActions.CheckinMessage(chat.shown()[0], response));
    expect([outcome(), chat.waiting(), chat.shown()[0].isConfirmed]).toEqual(['succeeded', [], true]);
    const putBack = async () => {
      await vi.waitFor(() => expect(chat.waiting()).toEqual([1]));
      expect([chat.held()[0].isConfirmed, chat.shown()[0].isConfirmed]).toEqual([false, false]);
    };
    return { ...chat, putBack, post: () => vi.waitFor(() => chat.request('Message/Checkin')) };
  }

  it('posts the position in a message of its own', async () => {
    const { positions, post } = answer(SharedLocationResponse.Sended);
    positions[0].resolve({ latitude: 1.5, longitude: 2.5, address: 'The pitch' });
    const { requestMessage, responseMessage } = (await post()).request.body;
    expect(responseMessage.uuid).not.toBe(requestMessage.uuid);
    expect(responseMessage).toMatchObject({
      messageType: MessageType.CheckinResult,
      checkInData: '[1.5,2.5]',
      specialText: '1 N 2 E, The pitch',
      body: null,
    });
  });

  it('puts the request back when the position cannot be read', async () => {
    const { positions, putBack, errorToasts } = answer(SharedLocationResponse.Sended);
    positions[0].reject(new Error('No signal'));
    await putBack();
    expect(errorToasts()).toEqual(['No signal']);
  });

  it('denies without asking the device, and puts the request back when the post fails', async () => {
    const { positions, post, putBack, errorToasts } = answer(SharedLocationResponse.Denied);
    const denial = await post();
    expect([positions, denial.request.body.responseMessage.checkInData]).toEqual([[], undefined]);
    breakOff(denial);
    await putBack();
    expect(errorToasts()).toEqual(['CHAT.FAILURES.CHECK_IN']);
  });
});
