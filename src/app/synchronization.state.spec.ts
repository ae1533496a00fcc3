import { SynchronizationState } from './synchronization.state';
import { ContactsState } from '~/chat/data/contacts/contacts.state';
import { GroupsState } from '~/chat/data/contacts/groups.state';
import { ConversationsState } from '~/chat/data/conversations/conversations.state';
import { TeamsState } from '~/core/session/teams.state';
import { HubConnectionStatus } from '~/hub/hub-connection-status';
import * as HubActions from '~/hub/hub.actions';
import { HubState } from '~/hub/hub.state';
import { RealmSyncStateSelectors } from '~/hub/synchronization/realm-sync-state.selectors';
import { RealmSyncState } from '~/hub/synchronization/realm-sync.state';
import type { SyncRequest } from '~/hub/synchronization/sync-request';
import { aContact, aConversation } from '~/testing/chat';
import { setUpSignedIn } from '~/testing/signed-in';

const sync = '/api/MobileAppSync/Sync';

function setUp() {
  const chatSlices = [ContactsState, ConversationsState, GroupsState];
  const session = setUpSignedIn([HubState, RealmSyncState, SynchronizationState, TeamsState, ...chatSlices]);
  const { store, http, dispatched, answer, hold } = session;
  hold({
    synchronizationState: { syncVersion: 3, lastUpdateTime: 100 },
    contactsState: { all: [aContact(2, { updateTime: 80, indexNumber: 6 })] },
    conversations: { all: [aConversation(1, { updateTime: 70, indexNumber: 5 })], isLoaded: true },
    groupsState: { allGroups: [{ id: 8, programId: 1 }], status: 'loaded' },
  });
  const setStatus = (status: HubConnectionStatus) => store.dispatch(new HubActions.HubSetStatus(status));
  const connect = () => {
    setStatus(HubConnectionStatus.Disconnected);
    setStatus(HubConnectionStatus.Connected);
  };
  return {
    ...session,
    connect,
    setStatus,
    loadTeams: (teams: object[] = []) => answer('ProgramInfoList', teams),
    requests: () => http.match(sync),
    state: () => store.snapshot().synchronizationState,
    applied: () =>
      dispatched.flatMap(action =>
        action instanceof HubActions.HubSynchronization ? [action.payload.updateTime] : [],
      ),
    isFinished: () => store.selectSnapshot(RealmSyncStateSelectors.isSyncFinished),
  };
}

it('catches up with each connection: first its own lists, then what is new', () => {
  const { connect, loadTeams, requests, state, applied, isFinished } = setUp();
  connect();
  expect(requests()).toEqual([]);
  loadTeams([
    { id: 1, updateTime: 90, indexNumber: 4 },
    { id: 2, updateTime: 120, indexNumber: 2 },
  ]);

  const [request] = requests();
  const nothing = { updateTime: 100, indexNumber: 0 };
  expect(request.request.body).toEqual({
    syncVersion: 3,
    lastMessagesUpdateTime: 100,
    groupIds: [8],
    mobileIndexVersions: [
      { modelName: 'ContactByPersonModel', updateTime: 80, indexNumber: 6 },
      { modelName: 'GroupListModel', ...nothing },
      { modelName: 'ConversationPersonModel', updateTime: 70, indexNumber: 5 },
      { modelName: 'ProgramByPersonModel', updateTime: 120, indexNumber: 4 },
      { modelName: 'CoachCommentModel', ...nothing },
    ],
  } satisfies SyncRequest);
  expect(isFinished()).toBe(false);

  request.flush({ updateTime: 150 });
  expect(applied()).toEqual([150]);
  expect(state()).toMatchObject({ dataIsActual: true, lastUpdateTime: 150 });
  expect(isFinished()).toBe(true);
});

it('makes up for all that came since somebody has signed in', () => {
  const { connect, hold, loadTeams, answer, requests } = setUp();
  hold({ synchronizationState: { lastUpdateTime: null } });
  answer('MobileAppSync/GetSyncConfig', { syncVersion: 4, lastUpdateTime: 60 });
  connect();
  loadTeams();
  expect(requests()[0].request.body).toMatchObject({ syncVersion: 4, lastMessagesUpdateTime: 60 });
});

it('asks for the configuration while it is missing', () => {
  const { connect, hold, loadTeams, answer, requests } = setUp();
  hold({ synchronizationState: { lastUpdateTime: 0 } });
  connect();
  loadTeams();
  expect(requests()).toEqual([]);
  answer('MobileAppSync/GetSyncConfig', { syncVersion: 4, lastUpdateTime: 70 });
  expect(requests()[0].request.body).toMatchObject({ syncVersion: 4, lastMessagesUpdateTime: 70 });
});

it('follows the time of the calls only while it is up to date', () => {
  const { connect, loadTeams, requests, store, state } = setUp();
  const receive = (updateTime: number) => store.dispatch(new HubActions.HubReceivedNewData(updateTime));
  receive(110);
  expect(state().lastUpdateTime).toBe(100);
  connect();
  loadTeams();
  requests()[0].flush({ updateTime: 150 });
  receive(160);
  expect(state().lastUpdateTime).toBe(160);
  store.dispatch(new HubActions.HubSetStatus(HubConnectionStatus.Reconnecting));
  receive(170);
  expect(state().lastUpdateTime).toBe(160);
});

it('counts as finished when it fails, and tries again while it is connected', () => {
  vi.useFakeTimers();
  onTestFinished(() => void vi.useRealTimers());
  const { connect, loadTeams, requests, isFinished, applied, setStatus, http } = setUp();
  const fail = () => requests()[0].flush(null, { status: 503, statusText: 'Error' });
  connect();
  loadTeams();
  fail();
  expect(isFinished()).toBe(true);
  vi.advanceTimersByTime(3_000);
  loadTeams();
  fail();
  vi.advanceTimersByTime(6_000);
  loadTeams();
  requests()[0].flush({ updateTime: 150 });
  expect(applied()).toEqual([150]);

  connect();
  loadTeams();
  fail();
  setStatus(HubConnectionStatus.Disconnected);
  vi.advanceTimersByTime(60_000);
  http.expectNone('/api/ProgramInfoList');
});

it.each([
  ['another team', 2],
  ['an earlier connection', 1],
])('never takes the answer for %s', (_, teamId) => {
  const { connect, loadTeams, requests, workIn, applied, state } = setUp();
  connect();
  loadTeams();
  const [former] = requests();
  workIn(teamId);
  connect();
  loadTeams();
  expect(requests()).toEqual([]);
  former.flush({ updateTime: 150 });
  expect(applied()).toEqual([]);
  expect(state().dataIsActual).toBe(false);
  requests()[0].flush({ updateTime: 151 });
  expect(applied()).toEqual([151]);
});

it('makes up for the notifications deleted without a connection', () => {
  const { connect, loadTeams, requests, store, http } = setUp();
  for (const ids of [[1, 2], [3]]) store.dispatch(new HubActions.HubAddOfflineAction('DeleteNotificationById', [ids]));
  connect();
  loadTeams();
  requests()[0].flush({ updateTime: 150 });
  expect(http.expectOne('/api/Notification/DeleteNotificationByIds').request.body).toEqual({ ids: [1, 2, 3] });
  expect(store.selectSnapshot(HubState.offlineActions)).toEqual([]);
});
