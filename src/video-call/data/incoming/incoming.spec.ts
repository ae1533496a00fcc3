import * as Calls from '../video-call.actions';
import { ReloadDataOfConversation } from '~/chat/data/chat-conversations.actions';
import { ReceiveMessage } from '~/chat/data/chat-messages.actions';
import { IncomingToastAction } from '~/chat/data/chat.enums';
import { MessageType } from '~/core/enums/chat';
import { AvailabilityStatus } from '~/core/enums/people';
import { VideoCallInvitation } from '~/core/models/video-call-invitation';
import * as Hub from '~/hub/hub.actions';
import { pass, setUpCalls } from '~/testing/calls';
import { aContact, aConversation, aMessage } from '~/testing/chat';

type Setup = ReturnType<typeof setUpCalls>;

const invited = (conversationId: number) =>
  new Hub.HubInvitedToVideoCall(
    new VideoCallInvitation({ conversationId, teamId: 2, title: 'Ann Lee, Max Roy, Bo Ek' }),
  );

describe('an invitation', () => {
  it('shows once, with the team and the others’ names', async () => {
    const { store, signInAs, notices } = setUpCalls();
    signInAs({ firstName: 'Max', lastName: 'Roy' });
    store.dispatch([invited(1), invited(1)]);
    await pass();
    store.dispatch(invited(1));
    await pass();
    expect(notices).toMatchObject([{ title: 'Ann Lee, Bo Ek', record: { teamName: 'Owls' } }]);
  });

  it.each<[string, (calls: Setup) => void]>([
    ['with DoNotDisturb', ({ signInAs }) => signInAs({ availabilityStatus: AvailabilityStatus.DoNotDisturb })],
    ['for a muted conversation', ({ holdConversations }) => holdConversations([aConversation(1, { isMute: true })])],
    ['for an unknown one', ({ holdConversations }) => holdConversations([])],
    ['for the current call', ({ enter }) => enter(1)],
    ['where the device rings', ({ device }) => (device.ringsOnDevice = true)],
  ])('does not show %s', async (_, prepare) => {
    const calls = setUpCalls();
    prepare(calls);
    calls.store.dispatch(invited(1));
    await pass();
    expect(calls.notices).toEqual([]);
  });

  it.each([
    [IncomingToastAction.answer, 'StartCall 2'],
    [IncomingToastAction.decline, 'DeclineVideoCall 2'],
  ])('follows the answer %i, and leaves another notice its own 30 seconds', async (answer, request) => {
    const { store, notices, told, dispatchedOf } = setUpCalls();
    store.dispatch(invited(1));
    await pass(10_000);
    store.dispatch(invited(2));
    await pass();
    notices[1].press(answer);
    expect(told()).toEqual([request]);
    await pass(19_999);
    expect(notices).toMatchObject([{ record: { conversationId: 1 } }]);
    await pass(1);
    expect(notices).toEqual([]);
    await pass(3000);
    expect(dispatchedOf(ReloadDataOfConversation).map(({ payload }) => payload)).toEqual([2, 1]);
  });

  it.each([
    ['an answer elsewhere', new Hub.HubCurrentUserJoinedToVideoCall(1)],
    ['a refusal elsewhere', new Hub.HubCurrentUserDeclinedVideoCall(1)],
    ['the end of the call', new Hub.HubUpdateConversation(aConversation(1))],
    ['its end without a connection', new Hub.HubSynchronization({ updateTime: 1, conversations: [aConversation(1)] })],
  ])('goes after %s, even while its code is loading', async (_, ending) => {
    const { store, notices } = setUpCalls();
    store.dispatch([invited(1), ending]);
    await pass();
    expect(notices).toEqual([]);
    store.dispatch(invited(1));
    await pass();
    expect(notices).toHaveLength(1);
    store.dispatch(ending);
    await pass();
    expect(notices).toEqual([]);
  });

  it('outlasts a synchronization that is older than the call', async () => {
    const { store, holdConversations, notices } = setUpCalls();
    holdConversations([aConversation(1, { updateTime: 2, videoCallRoomName: 'room-1' })]);
    store.dispatch(invited(1));
    await pass();
    const conversations = [aConversation(1, { updateTime: 1 })];
    store.dispatch(new Hub.HubSynchronization({ updateTime: 1, conversations }));
    await pass();
    expect(notices).toHaveLength(1);
  });

  it('makes way for the next call when it has left the screen by itself', async () => {
    const { store, notices } = setUpCalls();
    store.dispatch(invited(1));
    await pass(20_000);
    notices[0].close();
    store.dispatch(invited(1));
    await pass(29_000);
    expect(notices).toHaveLength(1);
  });
});

describe('a message during a meeting', () => {
  const received = (index: number, fields = {}) =>
    new ReceiveMessage(aMessage(index, { conversationId: 2, ...fields }));
  const maximize = new Calls.MaximizeVideoCall();

  it('shows for five seconds, one for a conversation; a reply leads there', async () => {
    const { store, enter, holdContacts, notices, state, dispatchedOf } = setUpCalls();
    holdContacts([aContact(2, { firstName: 'Ann' })]);
    enter(1);
    store.dispatch([maximize, received(1), received(2)]);
    await pass(4999);
    expect(notices).toMatchObject([{ title: 'Ann: Message 1', record: { conversationId: 2, title: 'Ann' } }]);
    await pass(1);
    holdContacts([]); // Ann has left the team
    store.dispatch(received(3));
    await pass();
    expect(notices).toMatchObject([{ title: 'Message 3', record: { title: 'CHAT.CHATS.DELETED_USER' } }]);

    notices[0].press(IncomingToastAction.reply);
    expect([notices, state().flyingMode]).toEqual([[], true]);
    expect(dispatchedOf(Calls.GoToConversation)).toMatchObject([{ conversationId: 2 }]);
  });

  it.each([
    ['beside a floating window', [received(1)]],
    ['when it is one’s own', [maximize, received(1, { senderId: 1 })]],
    ['when it tells of a call’s start', [maximize, received(1, { messageType: MessageType.VideoCallStarted })]],
  ])('does not show %s', async (_, actions) => {
    const { store, enter, notices } = setUpCalls();
    enter(1);
    store.dispatch(actions);
    await pass();
    expect(notices).toEqual([]);
  });
});
