import * as ChatMessagesActions from '../chat-messages.actions';
import { MessageCopyStatus, MessageReactionKind, MessageType } from '~/core/enums/chat';
import { MessageReaction } from '~/core/models/message-reaction';
import { HubUpdateMessage } from '~/hub/hub.actions';
import { aMessage } from '~/testing/chat';
import { breakOff, setUpOpenChat } from '~/testing/open-chat';

const { Heart, ThumbsUp } = MessageReactionKind;
const id = aMessage(1).id;
const react = (kind: MessageReactionKind) =>
  new ChatMessagesActions.ChatMessagesAddMessageReaction(id, new MessageReaction({ messageId: id, react: kind }));

describe('operations on a message', () => {
  it('edit the last own text, and leave other edits open', () => {
    const own = { senderId: 1, ownMessage: true };
    const { store, state } = setUpOpenChat([
      aMessage(1, own),
      aMessage(2, own),
      aMessage(3, { ...own, body: '' }),
      aMessage(4, { ...own, messageType: MessageType.VideoCallStarted }),
      aMessage(5, { ...own, messageType: MessageType.SystemAddPerson }),
      aMessage(6),
    ]);
    store.dispatch([new ChatMessagesActions.StartEditMessage(id), new ChatMessagesActions.EditLastSentMessage()]);
    expect([...state().editingIds]).toEqual([id, 100002]);
    store.dispatch(new ChatMessagesActions.FinishEditMessage(100002));
    expect([...state().editingIds]).toEqual([id]);
  });

  it('show a correction at once, and the former text when the server refuses it', () => {
    const { store, request, shown } = setUpOpenChat();
    store.dispatch(new ChatMessagesActions.SaveEditedMessage({ ...shown()[0], body: 'Corrected' }));
    expect(shown()[0]).toMatchObject({ body: 'Corrected', bodyColored: 'Corrected' });
    breakOff(request('Message/Update'));
    expect(shown()[0]).toMatchObject({ body: 'Message 1', bodyColored: 'Message 1' });
  });

  it.each([
    ['email', new ChatMessagesActions.EmailMessage(id), 'Message/Email'],
    ['sms', new ChatMessagesActions.SmsMessage(id), 'Message/Sms'],
  ] as const)('show how a copy by %s fares, and never a failed one as sent', (way, action, path) => {
    const { store, request, shown } = setUpOpenChat();
    const afterMerge = () => {
      store.dispatch(new HubUpdateMessage(aMessage(1)));
      return shown()[0][way];
    };
    store.dispatch(action);
    expect(shown()[0][way]).toBe(MessageCopyStatus.Sending);
    breakOff(request(path));
    expect(shown()[0][way]).toBe(MessageCopyStatus.Error);
    expect(afterMerge()).not.toBe(MessageCopyStatus.Sent);

    store.dispatch(action);
    request(path).flush(null);
    expect([shown()[0][way], afterMerge()]).toEqual([MessageCopyStatus.Sent, MessageCopyStatus.Sent]);
  });

  it('take back an own reaction, and join that of somebody else', () => {
    const reactions = [
      new MessageReaction({ id: 7, messageId: id, personId: 1, react: Heart }),
      new MessageReaction({ id: 8, messageId: id, personId: 2, react: ThumbsUp }),
    ];
    const { store, request } = setUpOpenChat([aMessage(1, { reactions })]);
    store.dispatch([react(Heart), react(ThumbsUp)]);
    request(`Message/DeleteReaction/${id}/7`);
    expect(request('Message/AddReaction').request.body.react).toBe(ThumbsUp);
  });

  it.each([
    ['Message/Update', new ChatMessagesActions.SaveEditedMessage(aMessage(1)), 'CHAT.FAILURES.EDIT'],
    [`Message/Delete/${id}`, new ChatMessagesActions.DeleteMessage(id), 'CHAT.FAILURES.DELETE'],
    ['Message/AddReaction', react(Heart), 'CHAT.FAILURES.REACT'],
    ['Message/Acknowledge', new ChatMessagesActions.ConfirmReadMessage(aMessage(1)), 'CHAT.FAILURES.CONFIRM_READING'],
    ['Chat/SaveMessage', new ChatMessagesActions.SaveMessage(id), 'CHAT.FAILURES.SAVE'],
    [`Chat/UnsaveMessage/${id}`, new ChatMessagesActions.UnsaveMessage(id), 'CHAT.FAILURES.UNSAVE'],
  ])('fail with %s, and say so once', (path, action, toast) => {
    const { start, request, errorToasts } = setUpOpenChat();
    const outcome = start(action);
    breakOff(request(path));
    expect([outcome(), errorToasts()]).toEqual(['failed', [toast]]);
  });
});
