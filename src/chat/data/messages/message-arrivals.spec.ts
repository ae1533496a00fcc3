import type { TestRequest } from '@angular/common/http/testing';
import { ChatFilesPostNotSentFiles } from '../chat-files.actions';
import { LoadMissedMessages, ReceiveMessage, UpdateMessagesWithRequiredAction } from '../chat-messages.actions';
import { UpdateConversationMessagesAfterSynchronization } from '../chat.actions';
import { Attachment } from '~/core/models/attachment';
import { MessageReaction } from '~/core/models/message-reaction';
import { SynchronizationData } from '~/core/models/synchronization-data';
import { HubAddMessage, HubAddMessageReaction, HubSynchronization, HubUpdateMessage } from '~/hub/hub.actions';
import { aMessage } from '~/testing/chat';
import { anEcho, breakOff, messages, setUpHistory, span } from '~/testing/chat-history';

const add = (...message: Parameters<typeof aMessage>) => new HubAddMessage(aMessage(...message));
const edit = (index: number, body = 'Edited') => new HubUpdateMessage(aMessage(index, { body }));
const synchronization = (updateMessageIds: number[] = []) =>
  new HubSynchronization(new SynchronizationData({ updateMessageIds }));

/** Conversation 1 is open at its newest message, 10. */
function atEnd() {
  const chat = setUpHistory({ lastIndexNumber: 10 });
  chat.openWith(messages(3, 10));
  return chat;
}

describe('a new message', () => {
  it('is shown once, however often it comes, and leaves the others as they are', () => {
    const { start, shown, copiesOf, pageRequests, dispatchedOf } = atEnd();
    const [other] = copiesOf(5);
    start([add(11), add(11)]);
    expect([shown(), pageRequests()]).toEqual([span(3, 11), []]);
    expect(copiesOf(5)[1]).toBe(other);
    expect(dispatchedOf(ReceiveMessage)).toHaveLength(2);
  });

  it('replaces its echo, and starts the upload of its files', () => {
    const { holdMessages, start, shown, dispatchedOf } = atEnd();
    holdMessages([...messages(3, 10), anEcho('first'), anEcho('second')]);
    start(add(11, { uuid: 'first', attachments: [new Attachment({ id: 1, uuid: 'file' })] }));
    expect(shown()).toEqual([...span(3, 11), 'second']);
    expect(dispatchedOf(ChatFilesPostNotSentFiles)).toHaveLength(1);
  });

  it.each([
    ['the next one', messages(3, 10), 11, span(3, 11)],
    ['one across a gap', messages(3, 10), 12, span(3, 10)],
    ['a late one from far before', messages(3, 10), 1, span(3, 10)],
    ['the very first', [], 1, [1]],
    ['any other, where nothing is held', [], 2, []],
  ])('of a closed conversation: %s', (_, list, index, result) => {
    const { holdMessages, start, heldOf, shown, pageRequests } = setUpHistory();
    if (list.length) holdMessages(list);
    start(add(index));
    expect([heldOf(), shown(), pageRequests()]).toEqual([result, [], []]);
  });

  it('is ignored when its conversation is unknown', () => {
    const { start, state, dispatchedOf } = setUpHistory();
    start(add(1, { conversationId: 3 }));
    expect([state().all, dispatchedOf(ReceiveMessage)]).toEqual([[], []]);
  });

  it('leaves a window in the older part where it is', () => {
    const { holdMessages, open, start, shown, heldOf } = setUpHistory({ lastIndexNumber: 20 });
    holdMessages(messages(1, 20, { isUnread: true }));
    open();
    start(add(21));
    expect([shown(), heldOf()]).toEqual([span(1, 8), span(1, 21)]);
  });

  it('is not lost when it overtakes the first page', () => {
    const { open, start, asked, shown } = setUpHistory({ lastIndexNumber: 10 });
    open();
    start(add(11));
    asked('GetLastMessages').flush(messages(7, 10));
    asked('GetMessagesAfter?chatId=1&indexNumber=10&maxVisibleMessages=1').flush([aMessage(11)]);
    expect(shown()).toEqual(span(7, 11));
  });
});

describe('a gap', () => {
  const period = 'GetMessagesForPeriod?chatId=1&fromIndex=10&toIndex=13';

  it('is asked for once, while the messages behind it show at once', () => {
    const { start, shown, asked, pageRequests } = atEnd();
    start([add(13), add(14)]);
    expect(shown()).toEqual([...span(3, 10), 13, 14]);
    asked(period).flush(messages(10, 13));
    expect([shown(), pageRequests()]).toEqual([span(3, 14), []]);
  });

  it('is filled also after its conversation was left', () => {
    const { start, openWith, asked, heldOf, shown } = atEnd();
    start(add(13));
    openWith([aMessage(1, { conversationId: 2 })]);
    asked(period).flush(messages(11, 12));
    expect([heldOf(), shown()]).toEqual([span(3, 13), [1]]);
  });

  it.each([
    ['message', (chat: Chat) => chat.start(add(14))],
    ['synchronization', (chat: Chat) => chat.start(synchronization())],
    ['opening', (chat: Chat) => chat.open()],
  ])('that could not be filled is asked for again at the next %s', (_, next) => {
    const chat = atEnd();
    chat.start(add(13));
    breakOff(chat.asked(period));
    expect(chat.pageRequests()).toEqual([]);
    next(chat);
    chat.asked(period).flush(messages(11, 12));
    expect(chat.shown()).toEqual(expect.arrayContaining(span(8, 13)));
  });

  it('is asked for again when its request fails only after the hub is back', () => {
    const { start, asked } = atEnd();
    start(add(13));
    const lost = asked(period);
    start(synchronization());
    breakOff(lost);
    asked(period);
  });

  it('before the first message of a conversation that seemed empty is not forgotten', () => {
    const { openWith, start, asked, shown } = setUpHistory();
    openWith([]);
    start(add(3));
    breakOff(asked('GetMessagesForPeriod?chatId=1&fromIndex=0&toIndex=3'));
    start(synchronization());
    asked('GetMessagesForPeriod?chatId=1&fromIndex=0&toIndex=3').flush(messages(1, 2));
    expect(shown()).toEqual([1, 2, 3]);
  });

  it('at the end is loaded from the last held message on, whatever the record said', () => {
    const { start, asked, shown, dispatchedOf } = atEnd();
    const outcome = start(new LoadMissedMessages(1, 13, 13, 13));
    asked('GetMessagesAfter?chatId=1&indexNumber=10&maxVisibleMessages=3').flush(messages(11, 13));
    expect([outcome(), shown()]).toEqual(['succeeded', span(3, 13)]);
    expect(dispatchedOf(UpdateMessagesWithRequiredAction).at(-1)?.messages).toHaveLength(3);
  });

  it.each([
    ['fail', breakOff],
    ['bring nothing', (request: TestRequest) => request.flush([])],
  ])('among several is not asked for without end when the requests %s', (_, end) => {
    const { start, pageRequests } = atEnd();
    start([add(12), add(14)]);
    start(new LoadMissedMessages(1, 14, 16, 14));
    const waiting = pageRequests();
    for (let turn = 0; turn < 20 && waiting.length; turn++) {
      end(waiting.shift()!);
      waiting.push(...pageRequests());
    }
    expect(waiting).toHaveLength(0);
  });

  it('at the end is left to paging while an old page is shown', () => {
    const { openWith, start, pageRequests } = setUpHistory({ lastIndexNumber: 50 });
    openWith(messages(20, 23), 'old');
    start(new LoadMissedMessages(1, 50, 55, 50));
    expect(pageRequests()).toEqual([]);
  });
});

describe('a changed message', () => {
  it('changes in the list, the window and among the saved ones', () => {
    const { holdChat, start, copiesOf, state } = atEnd();
    holdChat({ messages: { savedMessages: [aMessage(1), aMessage(5)] } });
    start([edit(1), edit(5)]);
    expect([...copiesOf(5), ...state().savedMessages].map(message => message?.body)).toEqual(Array(4).fill('Edited'));
  });

  it.each([
    [1, span(3, 10)],
    [2, span(3, 10)],
    [11, span(3, 11)],
    [12, span(3, 10)],
  ])('that is not held makes no hole: %i', (index, list) => {
    const { start, heldOf } = atEnd();
    start(edit(index));
    expect(heldOf()).toEqual(list);
  });

  it('replaces its echo also while it has no number, as on a phone without a network', () => {
    const { holdMessages, start, shown, copiesOf } = atEnd();
    holdMessages([...messages(3, 10), anEcho('first')]);
    start(new HubUpdateMessage(aMessage(11, { uuid: 'first', indexNumber: undefined })));
    expect([shown(), copiesOf(10)[1]?.body]).toEqual([[...span(3, 10), 'first'], 'Message 10']);
  });

  it('is not undone by a page that was under way', () => {
    const { open, start, asked, copiesOf } = setUpHistory({ lastIndexNumber: 2 });
    open();
    start([edit(1), new HubAddMessageReaction(new MessageReaction({ id: 7, messageId: aMessage(2).id }))]);
    asked('GetLastMessages').flush(messages(1, 2));
    expect([copiesOf(1)[1], copiesOf(2)[1]]).toMatchObject([{ body: 'Edited' }, { reactions: [{ id: 7 }] }]);
  });

  it('is not undone by the slow reply of an earlier synchronization', () => {
    const { start, asked, copiesOf } = atEnd();
    const [slow, quick] = [1, 2].map(() => {
      start(synchronization([aMessage(5).id]));
      return asked('GetMessagesByIds');
    });
    quick.flush([aMessage(5, { body: 'Second' })]);
    slow.flush([aMessage(5, { body: 'First' })]);
    expect(copiesOf(5)[1]?.body).toBe('Second');
  });
});

describe('the messages of a synchronization', () => {
  it('tell whether the last own one has been read meanwhile', () => {
    const { openWith, start, asked, copiesOf } = setUpHistory({ lastIndexNumber: 2 });
    openWith(messages(1, 2, { senderId: 1 }));
    start(synchronization());
    const request = asked('GetMessagesByIds');
    expect(request.request.body).toEqual({ ids: [aMessage(2).id] });
    request.flush([aMessage(2, { senderId: 1, isMessageRead: true })]);
    expect(copiesOf(2)[1]?.isMessageRead).toBe(true);
  });

  it('replace the held ones, and continue the open conversation as far as they are unbroken', () => {
    const { holdMessages, start, shown, heldOf, copiesOf, state, dispatchedOf } = atEnd();
    holdMessages([aMessage(1, { conversationId: 2 })]);
    const ofOpen = [aMessage(1), aMessage(5, { isDeleted: true }), aMessage(11), aMessage(13)];
    const ofOther = messages(1, 2, { conversationId: 2, body: 'Edited' });
    start(new UpdateConversationMessagesAfterSynchronization([...ofOther, ...ofOpen.toReversed()]));

    expect([shown(), heldOf(2), copiesOf(5)[1]?.isDeleted]).toEqual([span(3, 11), [1], true]);
    expect(state().all[1].messages[0].body).toBe('Edited');
    expect(dispatchedOf(UpdateMessagesWithRequiredAction).at(-1)?.messages).toEqual(ofOpen);
  });
});

type Chat = ReturnType<typeof setUpHistory>;
