import { ClosePostComments, OpenPostComments, RemovePostFromEdited, TogglePostComments } from '../dashboard.actions';
import { DashboardPostItem } from '../dashboard-post-item';
import { DashboardSelectors } from '../dashboard.selectors';
import { unsavedComments } from './unsaved-comments';
import { UpdateBodyOfNotSentMessage } from '~/chat/data/chat-messages.actions';
import { ConversationsSelectors } from '~/chat/data/conversations/conversations.selectors';
import { MessagesState } from '~/chat/data/messages/messages.state';
import { ConversationType } from '~/core/enums/chat';
import { FeatureKind } from '~/core/enums/features';
import { DeviceSize } from '~/core/enums/layout';
import { KeptWork } from '~/core/session/kept-work';
import { HubDeleteConversation, HubDeleteDashboardPost, HubReceivedDashboardPostUpdates } from '~/hub/hub.actions';
import { aConversation } from '~/testing/chat';
import { aPost, setUpWall } from '~/testing/wall';

const comments = (id: number) =>
  aConversation(id, { type: ConversationType.Feature, featureType: FeatureKind.Dashboard });
const post = (id: number) => new DashboardPostItem(aPost(id, { conversationId: 10 * id }));

function setUp({ isMobile = false } = {}) {
  const wall = setUpWall();
  const { store, hold, requestsTo } = wall;
  hold({ platformState: { deviceSize: isMobile ? DeviceSize.Mobile : DeviceSize.Desktop } });
  const openId = () => store.selectSnapshot(ConversationsSelectors.currentDashboard)?.id;
  const load = () => requestsTo('Chat/GetDashboardConversations');
  return { ...wall, openId, load, press: (id: number) => store.dispatch(new TogglePostComments(post(id))) };
}

it('loads a conversation that is missing, and opens that of the post pressed last', () => {
  const { press, load, openId } = setUp();
  press(1);
  press(2);
  const [first, second] = load();
  second.flush([comments(20)]);
  first.flush([comments(10)]);
  expect(openId()).toBe(20);
  press(1);
  expect(openId()).toBe(10);
  press(1);
  expect(openId()).toBeUndefined();
});

it('opens nothing on a phone whose sheet was closed early, and the same post at the next tap', () => {
  const { store, press, load, openId, wall } = setUp({ isMobile: true });
  press(1);
  expect(wall().selectedPost?.id).toBe(1);
  store.dispatch(new ClosePostComments());
  load()[0].flush([comments(10)]);
  expect([openId(), wall().selectedPost]).toEqual([undefined, null]);
  press(1);
  expect([openId(), wall().selectedPost?.id]).toEqual([10, 1]);
});

it('says when they cannot be loaded, and leaves no sheet without them', () => {
  const { press, load, wall, errorToasts } = setUp({ isMobile: true });
  press(1);
  load()[0].flush(null, { status: 500, statusText: 'No' });
  expect([wall().selectedPost, errorToasts()]).toEqual([null, ['DASHBOARD.COMMENTS_FAILED']]);
});

it('gives back a comment that a former page has left half written', () => {
  KeptWork.openFor(1);
  const { store, holdChat, holdConversations, press } = setUp();
  const draft = () => store.selectSnapshot(MessagesState.notSent)[0]?.body;
  holdConversations([comments(10)]);
  store.dispatch(new UpdateBodyOfNotSentMessage(10, '<b>Twelve</b>', 'Twelve'));
  const [{ work, ...place }] = unsavedComments(store);
  KeptWork.put(place, work);
  store.dispatch(new UpdateBodyOfNotSentMessage(10, '', ''));
  press(1);
  // It was given up on this page.
  expect([draft(), unsavedComments(store)]).toEqual(['', []]);
  press(1);
  holdChat({ messages: { notSent: [] } });
  press(1);
  expect(draft()).toBe('<b>Twelve</b>');
});

it.each([
  ['a colleague', () => new HubDeleteDashboardPost(1)],
  [
    'a colleague while the hub was away',
    () => new HubReceivedDashboardPostUpdates(aPost(1, { isPermanentlyDeleted: true })),
  ],
])('keeps a half-written comment when %s deletes its post, until it is given up', (_, deletion) => {
  const { store, holdConversations, search, ids, wall } = setUp();
  search().flush([post(2), post(1)]);
  holdConversations([comments(10)]);
  store.dispatch(new UpdateBodyOfNotSentMessage(10, '<b>Twelve</b>', 'Twelve'));
  store.dispatch([new HubDeleteConversation(10), deletion()]);
  search().flush([post(2)]);
  expect(wall().posts).toMatchObject([{ id: 2 }, { id: 1, unsentComment: 'Twelve' }]);
  expect(store.selectSnapshot(DashboardSelectors.hasUnsentComment)).toBe(true);
  store.dispatch(new RemovePostFromEdited(1));
  expect(ids()).toEqual([2]);
});

it('closes them when a colleague turns them off', () => {
  const { store, holdConversations, press, openId } = setUp();
  holdConversations([comments(10), comments(20)]);
  const turnOff = (id: number) =>
    store.dispatch(
      new HubReceivedDashboardPostUpdates(aPost(id, { conversationId: 10 * id, isDisableComments: true })),
    );
  press(1);
  turnOff(2);
  expect(openId()).toBe(10);
  turnOff(1);
  expect(openId()).toBeUndefined();
});

it('loads around the comment that a link names, and not the latest ones', () => {
  const { store, holdConversations, requestsTo } = setUp();
  holdConversations([comments(10)]);
  store.dispatch(new OpenPostComments(post(1), 'uuid-7'));
  const pages = requestsTo('Chat/GetLastMessages').map(({ request }) => request.urlWithParams);
  expect(pages).toEqual([expect.stringContaining('muid=uuid-7')]);
});
