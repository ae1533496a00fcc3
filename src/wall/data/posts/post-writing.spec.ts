import * as DashboardActions from '../dashboard.actions';
import { DashboardSelectors } from '../dashboard.selectors';
import { SetIsDisableGuard } from '~/core/layout/have-changes.actions';
import { KeptWork } from '~/core/session/kept-work';
import {
  HubDeleteDashboardPost,
  HubReceivedDashboardPostUpdates,
  HubSetProgram,
  HubUpdatePostComment,
} from '~/hub/hub.actions';
import { aPost, setUpWall } from '~/testing/wall';

const { AddPostToEdited, KeepUnsavedPost, RemovePostFromEdited } = DashboardActions;

function setUp() {
  const wall = setUpWall();
  const { store, search } = wall;
  const write = (postId: number, comment: string) =>
    store.dispatch([new AddPostToEdited(postId), new KeepUnsavedPost({ postId, comment })]);
  /** What the open team's editors have. */
  const written = () => store.selectSnapshot(DashboardSelectors.unsavedPosts).map(({ comment }) => comment);
  search().flush([aPost(2), aPost(1)]);
  return { ...wall, write, written };
}

beforeEach(() => sessionStorage.clear());

it.each([
  ['a new post', 0, 'Bus', ['Bus']],
  ['a new post without words', 0, '<p> <br></p>', []],
  ['a change', 1, 'Bus', ['Bus']],
  ['a change that was undone', 1, '<p>Hall B</p>', []],
])('holds %s', (_, postId, comment, expected) => {
  const { write, written } = setUp();
  write(postId, 'First words');
  write(postId, comment);
  expect(written()).toEqual(expected);
});

it('keeps a text through searches, changes of rights and a refused save', () => {
  const { store, search, requestsTo, write, written, wall, errorToasts } = setUp();
  write(0, 'Bus');
  search('hall').flush([]);
  store.dispatch([new HubSetProgram(), new DashboardActions.CreatePost(aPost(0, { comment: 'Bus' }))]);
  requestsTo('DashboardPost/Create')[0].flush(null, { status: 500, statusText: 'No' });
  expect([written(), wall().editedPostIds, errorToasts()]).toEqual([['Bus'], [0], ['DASHBOARD.SAVE_FAILED']]);
});

it('has it wait for its own team', () => {
  const { store, workIn, write, written, wall, ids } = setUp();
  write(0, 'Bus');
  workIn(2);
  expect([written(), wall().editedPostIds, ids()]).toEqual([[], [], []]);
  write(0, 'Train');
  workIn(1);
  expect([written(), wall().editedPostIds]).toEqual([['Bus'], [0]]);

  store.dispatch(new SetIsDisableGuard(true));
  workIn(2);
  store.dispatch(new SetIsDisableGuard(false));
  expect(written()).toEqual(['Train']);
  workIn(1);
  expect(written()).toEqual([]);
});

it('takes up what a former page has left', () => {
  KeptWork.openFor(1);
  KeptWork.put({ teamId: 2, place: 'wall' }, [{ teamId: 2, postId: 0, comment: 'Bus' }]);
  const { workIn, written, wall } = setUp();
  workIn(2);
  expect([written(), wall().editedPostIds]).toEqual([['Bus'], [0]]);
});

it('leaves a deleted post in its place until what is being written there is given up', () => {
  const { store, write, ids, search } = setUp();
  write(1, 'Bus');
  store.dispatch([new HubDeleteDashboardPost(1), new HubDeleteDashboardPost(2)]);
  expect(ids()).toEqual([1]);
  search().flush([aPost(3)]);
  expect(ids()).toEqual([3, 1]);
  store.dispatch(new RemovePostFromEdited(1));
  expect(ids()).toEqual([3]);
});

it.each([
  ['by itself', (comment: string) => new HubUpdatePostComment(1, comment)],
  ['with its post', (comment: string) => new HubReceivedDashboardPostUpdates(aPost(1, { comment }))],
])('gives a picture that has arrived %s to the text that is being changed', (_, tell) => {
  const { store, search, write, written } = setUp();
  const picture = (src: string) => `<p><img src="${src}"></p>`;
  search().flush([aPost(1, { comment: picture('blob:a/1') })]);
  write(1, `${picture('blob:a/1')}<p>More</p>`);
  store.dispatch(tell(picture('/api/File/Preview/7/')));
  expect(written()).toEqual([`${picture('/api/File/Preview/7/')}<p>More</p>`]);
});

it('ends with the saved post, which is shown once and not under the search before it', () => {
  const { store, search, pages, requestsTo, write, written, wall, ids } = setUp();
  search('hall').flush([aPost(1)]);
  write(0, 'Bus');
  store.dispatch(new DashboardActions.CreatePost(aPost(0, { comment: 'Bus' })));
  requestsTo('DashboardPost/Create')[0].flush(aPost(3, { comment: 'Bus' }));
  expect([written(), wall().editedPostIds, wall().currentSearch]).toEqual([[], [], '']);
  pages()[0].flush([aPost(3), aPost(1)]);
  expect(ids()).toEqual([3, 1]);
});
