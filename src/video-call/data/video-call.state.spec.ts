import { throwError } from 'rxjs';
import { VideoCallStateSelectors } from './video-call-state.selectors';
import * as Calls from './video-call.actions';
import { MessageType } from '~/core/enums/chat';
import { FeatureKind } from '~/core/enums/features';
import { PlatformKind } from '~/core/enums/layout';
import { AvailabilityStatus } from '~/core/enums/people';
import {
  CurrentUserLogout,
  Unauthorized,
  UpdateAvailabilityStatusForUserByCall,
} from '~/core/session/current-user.actions';
import * as Hub from '~/hub/hub.actions';
import { pass, setUpCalls } from '~/testing/calls';
import { aConversation, aMessage } from '~/testing/chat';
import { runOn } from '~/testing/platform';

const notAvailable = ['CHAT.VIDEOCALL.CALL_IS_NOT_AVAILABLE'];
const roomOpened = (id: number) =>
  new Hub.HubUpdateConversation(aConversation(id, { videoCallRoomName: `room-${id}` }));

describe('starting', () => {
  it('asks once, and rings the others once, when both the reply and the conversation name the room', () => {
    const { store, call, giveRoom, told, state, device } = setUpCalls();
    call(1);
    call(1);
    store.dispatch(roomOpened(1));
    giveRoom(1);
    expect(told()).toEqual([]);
    expect(state()).toMatchObject({
      videoCall: { conversationId: 1, room: 'room-1' },
      videoCallData: { jwt: 'secret' },
    });
    expect(device.join).toHaveBeenCalledExactlyOnceWith(1);

    store.dispatch([roomOpened(1), roomOpened(1)]);
    expect(told()).toEqual(['InviteToVideoCall 1']);
    expect(device.isSounding).toBe(true);
  });

  it('rings nobody for a person who joins, and offers the call only to those outside it', () => {
    const { store, giveRoom, told } = setUpCalls();
    const offers = () =>
      [VideoCallStateSelectors.canJoinToCall(1), VideoCallStateSelectors.canStartCall(1)].map(selector =>
        store.selectSnapshot(selector),
      );
    expect(offers()).toEqual([false, true]);
    store.dispatch(roomOpened(1));
    expect(offers()).toEqual([true, true]);

    store.dispatch(new Calls.JoinToVideoCall(1, FeatureKind.Chat));
    giveRoom(1);
    store.dispatch([new Calls.JoinedToVideoConference(), roomOpened(1)]);
    expect(told()).toEqual(['JoinedToVideoCall 1']);
    expect(offers()).toEqual([false, false]);
  });

  it.each([204, 500])('says so once and leaves nothing behind when the server answers %i', status => {
    const { call, answer, enter, state, errorToasts } = setUpCalls();
    call(1);
    answer('Call/StartCall?conversationId=1&fromFeature=3', null, status);
    expect(errorToasts()).toEqual(notAvailable);
    expect(state().videoCall).toBeNull();
    enter(1);
    expect(state().videoCall?.room).toBe('room-1');
  });

  it('says so and asks for no room when the window doesn’t come', () => {
    const { screens, call, told, state, errorToasts } = setUpCalls();
    screens.window = () => throwError(() => new TypeError());
    call(1);
    expect(errorToasts()).toEqual(notAvailable);
    expect([told(), state().videoCall]).toEqual([[], null]);
  });

  it('leaves the current call first, without waiting for the server', () => {
    const { enter, call, giveRoom, state, told, device } = setUpCalls();
    enter(1);
    const outcome = call(2);
    expect(state()).toMatchObject({ videoCall: { conversationId: 2 }, videoCallData: null });
    giveRoom(2);
    expect([state().videoCall?.room, outcome()]).toEqual(['room-2', 'succeeded']);
    expect(told()).toEqual(['LeftVideoConference 1']);
    expect(device.leave).toHaveBeenCalledExactlyOnceWith(1);

    call(1);
    expect(told()).toEqual(['LeftVideoConference 2', 'StartCall 1']);
  });

  it.each([
    ['ends', 'another one', 2, [new Calls.JoinedToVideoConference()], ['LeftVideoConference 1']],
    [
      'ends while its meeting loads anew',
      'another one',
      2,
      [new Calls.JoinedToVideoConference(), new Calls.LoseMeeting()],
      ['LeftVideoConference 1'],
    ],
    ['ends, unknown to the server,', 'the same one', 1, [new Calls.JoinedToVideoConference()], []],
    ['goes on, if it was still to be joined,', 'another one', 2, [], null],
  ])('%s when %s is joined in another window', async (_, __, conversationId, actions, expected) => {
    const { enter, store, told, state } = setUpCalls();
    enter(1);
    store.dispatch(actions);
    told();
    const [otherWindow, witness] = [0, 1].map(() => new BroadcastChannel('joined_call'));
    otherWindow.postMessage(conversationId);
    await new Promise(resolve => (witness.onmessage = resolve));
    for (const channel of [otherWindow, witness]) channel.close();
    expect([!state().videoCall, told()]).toEqual([!!expected, expected ?? []]);
  });

  it.each([
    ['another call', new Calls.StartVideoCallInConversation(2, FeatureKind.Chat, true)],
    ['the deletion of the conversation', new Hub.HubDeleteConversation(1)],
  ])('gives back a room that comes after %s', (_, action) => {
    const { store, call, giveRoom, requestsTo, state, told } = setUpCalls();
    call(1);
    store.dispatch(action);
    requestsTo('Call/Left').forEach(request => request.flush(null));
    giveRoom(1);
    expect(state().videoCallData).toBeNull();
    expect(told()).toContain('LeftVideoConference 1');
  });

  it('stays in a call that was asked for, left and asked for again before the reply', () => {
    const { call, giveRoom, requestsTo, state, told } = setUpCalls();
    [1, 2, 1].forEach(id => call(id));
    requestsTo('Call/Left').forEach(request => request.flush(null));
    giveRoom(1);
    expect(state().videoCall?.room).toBe('room-1');
    expect(told()).not.toContain('LeftVideoConference 1');
  });

  it('keeps the token out of the console', () => {
    const log = vi.spyOn(console, 'dir').mockReturnValue();
    setUpCalls().enter(1);
    const logged = JSON.stringify(log.mock.calls);
    log.mockRestore();
    expect(logged).toContain('room-1');
    expect(logged).not.toContain('secret');
  });

  it('lets an Android phone open the room, and goes by the conversation that it has open', async () => {
    const { store, call, told, state, device } = setUpCalls({ createsRoom: true, start: async id => `room-${id}` });
    runOn(PlatformKind.android);
    // A late word of the call before.
    store.dispatch(new Calls.ParticipantJoined());
    call(1);
    await pass();
    store.dispatch(roomOpened(1));
    expect([told(), device.isSounding]).toEqual([['InviteToVideoCall 1'], true]);
    expect(store.selectSnapshot(VideoCallStateSelectors.canJoinToCall(1))).toBe(true);

    store.dispatch([new Calls.VideoCallWasOpenedOnDevise(1), new Calls.ClearVideoCallInfo(2)]);
    expect(store.selectSnapshot(VideoCallStateSelectors.canJoinToCall(1))).toBe(false);
    store.dispatch(new Calls.ClearVideoCallInfo(1));
    expect(state()).toMatchObject({ videoCall: null, deviceCallConversationId: 0 });
  });

  it('has an Android phone open one call, however often it is asked before the call covers the page', async () => {
    const start = vi.fn(async (id: number) => `room-${id}`);
    const { call } = setUpCalls({ createsRoom: true, start });
    call(1);
    await pass(400);
    call(1);
    expect(start).toHaveBeenCalledOnce();
    await pass(600);
    call(1);
    expect(start).toHaveBeenCalledTimes(2);
  });

  it('rings the others also when an Android phone ends its last call late', async () => {
    const { store, call, told, state, device } = setUpCalls({ createsRoom: true, start: async id => `room-${id}` });
    store.dispatch(new Calls.VideoCallWasOpenedOnDevise(1));
    call(2);
    await pass();
    store.dispatch([new Calls.ClearVideoCallInfo(1), roomOpened(2)]);
    expect([told(), device.isSounding]).toEqual([['InviteToVideoCall 2'], true]);
    expect(state().deviceCallConversationId).toBe(0);
  });
});

describe('ringing', () => {
  const declined = (conversationId: number, senderId: number) =>
    new Hub.HubAddMessage(aMessage(1, { conversationId, senderId, messageType: MessageType.VideoCallDeclined }));

  it.each<[string, object[], object[], boolean]>([
    ['nobody answers', [], [], false],
    ['somebody answers', [], [new Calls.ParticipantJoined()], true],
    ['somebody was there before the invitation', [new Calls.ParticipantJoined()], [], true],
  ])('after 30 seconds in which %s', async (_, before, after, goesOn) => {
    const { store, enter, state, device, told } = setUpCalls();
    enter(1);
    store.dispatch([...before, roomOpened(1), ...after]);
    await pass(29_999);
    expect([!!state().videoCall, device.isSounding]).toEqual([true, !goesOn]);
    await pass(1);
    expect([!!state().videoCall, device.isSounding]).toEqual([goesOn, false]);
    expect(told()).toEqual(['InviteToVideoCall 1']);
  });

  it.each<[string, object, boolean]>([
    ['a refusal', declined(1, 2), false],
    ['one’s own refusal', declined(1, 1), true],
    ['a refusal elsewhere', declined(2, 2), true],
    ['hanging up', new Calls.LeftCurrentVideoConference('room-1'), false],
    ['the end of another room', new Calls.LeftCurrentVideoConference('room-2'), true],
  ])('after %s', (_, action, goesOn) => {
    const { store, enter, state, device } = setUpCalls();
    enter(1);
    store.dispatch([roomOpened(1), action]);
    expect([!!state().videoCall, device.isSounding]).toEqual([goesOn, goesOn]);
  });

  it('rings the others once the connection is back', async () => {
    const { store, enter, told } = setUpCalls();
    enter(1);
    const conversations = [aConversation(1, { videoCallRoomName: 'room-1' })];
    store.dispatch(new Hub.HubSynchronization({ updateTime: 1, conversations }));
    await pass();
    expect(told()).toEqual(['InviteToVideoCall 1']);
  });

  it('rings the others again when the last invitation has had no reply yet', () => {
    const { store, enter, told } = setUpCalls();
    enter(1);
    store.dispatch([roomOpened(1), new Calls.LeftCurrentVideoConference('room-1')]);
    told();
    enter(1);
    store.dispatch(roomOpened(1));
    expect(told()).toEqual(['InviteToVideoCall 1']);
  });

  it.each([
    ['is told of the end of a phone’s call that began before the page', true, ['LeftVideoConference 1']],
    ['hears nothing of another window’s call', false, []],
  ])('the server %s', (_, ringsOnDevice, expected) => {
    const { store, told, device } = setUpCalls({ ringsOnDevice });
    device.isSounding = true;
    store.dispatch([roomOpened(1), new Calls.LeftCurrentVideoConference('room-1')]);
    expect([told(), device.isSounding]).toEqual([expected, false]);
  });

  it.each([new CurrentUserLogout(), new Unauthorized()])(
    'ends on the device after %o, wherever it began',
    sessionEnd => {
      const { store, enter, device } = setUpCalls();
      enter(1);
      store.dispatch([roomOpened(2), sessionEnd]);
      for (const id of [1, 2]) expect(device.leave).toHaveBeenCalledWith(id);
    },
  );

  it('ends a call for which nobody could be rung, and its wait does not end the next', async () => {
    const { store, enter, answer, state, device, errorToasts } = setUpCalls();
    enter(1);
    store.dispatch(roomOpened(1));
    answer('Call/InviteToVideoCall?conversationId=1', null, 500);
    expect([state().videoCall, device.isSounding, errorToasts()]).toEqual([null, false, notAvailable]);
    enter(2);
    await pass(30_000);
    expect(state().videoCall?.room).toBe('room-2');
  });
});

describe('availability', () => {
  const { Available, Busy, DoNotDisturb } = AvailabilityStatus;
  const share = new Calls.StartScreenSharing();
  const chosen = (personId: number, availabilityStatus: AvailabilityStatus) =>
    new Hub.HubUpdateUserAvailabilityStatus({ personId, availabilityStatus });
  const byCall = (availabilityStatus: AvailabilityStatus) =>
    new Hub.HubUpdateUserAvailabilityStatusByCall({ personId: 1, availabilityStatus });

  it.each<[string, AvailabilityStatus, object[], AvailabilityStatus[]]>([
    ['choosing Available', Available, [chosen(1, Available)], [Busy]],
    ['choosing it while sharing', Available, [share, chosen(1, Available)], [DoNotDisturb, DoNotDisturb]],
    ['choosing it after the call', Available, [new Calls.StopVideoCall(), chosen(1, Available)], []],
    ['choosing DoNotDisturb', DoNotDisturb, [chosen(1, DoNotDisturb)], []],
    ['somebody else’s choice', Available, [chosen(2, Available)], []],
    ['sharing', Busy, [share, new Calls.StopScreenSharing()], [DoNotDisturb, Busy]],
    ['sharing, undisturbed already', DoNotDisturb, [share, new Calls.StopScreenSharing()], [Busy]],
    ['the server’s Busy', Available, [byCall(Busy)], []],
    ['the server’s Busy while sharing', DoNotDisturb, [share, byCall(Busy), byCall(DoNotDisturb)], [DoNotDisturb]],
  ])('%s', (_, availabilityStatus, actions, sent) => {
    const { store, signInAs, enter, requestsTo, dispatchedOf } = setUpCalls();
    signInAs({ availabilityStatus });
    enter(1);
    for (const action of actions) store.dispatch(action);
    requestsTo('Authorization/Refresh').forEach(request => request.flush({ id: 1, availabilityStatus }));
    expect(dispatchedOf(UpdateAvailabilityStatusForUserByCall).map(({ payload }) => payload)).toEqual(sent);
  });
});
