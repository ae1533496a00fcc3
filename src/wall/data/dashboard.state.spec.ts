import { DashboardPostSearch } from './dashboard-post-search';
import * as DashboardActions from './dashboard.actions';
import { DashboardSelectors } from './dashboard.selectors';
import type { DashboardPost } from '~/core/models/dashboard-post';
import * as HubActions from '~/hub/hub.actions';
import { aPost, setUpWall } from '~/testing/wall';

const { InitialLoadPosts, LazyLoadPosts, LoadPost } = DashboardActions;

const keepPlace = new DashboardActions.KeepReadingPlace({ key: '1', offset: 20 });

function setUp() {
  const wall = setUpWall();
  const tell = (post: DashboardPost) => wall.store.dispatch(new HubActions.HubReceivedDashboardPostUpdates(post));
  return { ...wall, tell };
}

describe('the first page', () => {
  it('is asked for once, though the page and the synchronization both want it, and again after a change of rights', () => {
    const { store, start, pages, ids } = setUp();
    const outcome = start([new InitialLoadPosts(), new InitialLoadPosts()]);
    const [request, ...others] = pages();
    expect(others).toEqual([]);
    expect(outcome()).toBe('running');
    request.flush([aPost(2), aPost(1)]);
    expect([outcome(), ids()]).toEqual(['succeeded', [2, 1]]);

    store.dispatch(new InitialLoadPosts());
    expect(pages()).toEqual([]);
    store.dispatch([new HubActions.HubSetProgram(), new InitialLoadPosts()]);
    expect(pages()).toHaveLength(1);
  });

  it('keeps nobody waiting when the server is in another team already', () => {
    const { start, pages, wall, ids } = setUp();
    const outcome = start([new InitialLoadPosts(), new InitialLoadPosts()]);
    for (let ask = 0; ask < 2; ask++) pages()[0].flush([aPost(1, { programId: 2 })]);
    expect([outcome(), ids(), wall().status]).toEqual(['succeeded', [], null]);
  });

  it('is that of the latest search', () => {
    const { search, wall, ids } = setUp();
    const former = search('hall');
    search('bus').flush([aPost(3)]);
    former.flush([aPost(1)]);
    expect([ids(), wall().currentSearch]).toEqual([[3], 'bus']);
  });

  it('has what the hub told while it was under way', () => {
    const { store, search, tell, wall, ids } = setUp();
    const request = search();
    tell(aPost(4));
    tell(aPost(2, { comment: 'New' }));
    store.dispatch(new HubActions.HubDeleteDashboardPost(1));
    request.flush([aPost(3), aPost(2, { comment: 'Old' }), aPost(1)]);
    expect(ids()).toEqual([4, 3, 2]);
    expect(wall().posts[2].comment).toBe('New');
  });

  it('can fail, and is asked for again by whoever wants posts next', () => {
    const { store, search, pages, wall, ids } = setUp();
    search().flush([aPost(2)]);
    search('hall').flush(null, { status: 500, statusText: 'No' });
    expect(wall().status).toBe('failed');
    store.dispatch(new InitialLoadPosts());
    const [again] = pages();
    expect(again.request.body.query).toBe('hall');
    again.flush([aPost(1)]);
    expect([wall().status, ids()]).toEqual(['loaded', [1]]);
  });
});

it('has the comments counted at the next connection or visit when that failed', () => {
  const { store, search, requestsTo } = setUp();
  const counts = () => requestsTo('Chat/GetDashboardConversations');
  search().flush([aPost(2, { conversationId: 20 })]);
  const [lost] = counts();
  store.dispatch(new InitialLoadPosts());
  expect(counts()).toEqual([]);
  lost.error(new ProgressEvent('error'));
  store.dispatch(new InitialLoadPosts());
  expect(counts()).toHaveLength(1);
});

it.each<[string, (wall: ReturnType<typeof setUp>) => void, boolean]>([
  ['outlives a load of the same list', ({ search }) => search().flush([aPost(2), aPost(1)]), true],
  ['is forgotten by a search', ({ search }) => search('bus').flush([aPost(1)]), false],
  ['is forgotten with its team', ({ store, workIn }) => [workIn(2), store.dispatch(keepPlace)], false],
])('the place where somebody was reading %s', (_, act, isKept) => {
  const wall = setUp();
  wall.search().flush([aPost(2), aPost(1)]);
  wall.store.dispatch(keepPlace);
  act(wall);
  expect(wall.wall().readingPlace).toEqual(isKept ? keepPlace.place : null);
});

describe('the next page', () => {
  const next = (skip: number) => new LazyLoadPosts(new DashboardPostSearch({ skip }));

  it('comes once, brings no post a second time, and none twice by the hub', () => {
    const { store, search, pages, tell, wall, ids } = setUp();
    search().flush([aPost(9), aPost(8)]);
    // It has yet to be loaded, so its change can wait.
    tell(aPost(5, { comment: 'New' }));
    expect(ids()).toEqual([9, 8]);
    store.dispatch([next(2), next(2)]);
    const [request, ...others] = pages();
    expect(others).toEqual([]);
    request.flush([aPost(8), aPost(5)]);
    expect([ids(), wall().loadedFrom]).toEqual([[9, 8, 5], 5]);

    store.dispatch(next(3));
    pages()[0].flush([]);
    expect([ids(), wall().loadedFrom]).toEqual([[9, 8, 5], 0]);
  });

  it.each([
    ['brings', [aPost(7)], 200],
    ['fails with', null, 500],
  ])('is given up for another search, whatever it %s', (_, reply, status) => {
    const { store, search, pages, wall, ids } = setUp();
    search().flush([aPost(9), aPost(8)]);
    store.dispatch(next(2));
    const [request] = pages();
    search('hall').flush([aPost(3)]);
    request.flush(reply, { status, statusText: 'Any' });
    expect([ids(), wall().nextPage]).toEqual([[3], 'loaded']);
  });
});

describe('the hub', () => {
  it('takes the mark from the post that was featured, which goes to its place', () => {
    const { search, tell, wall, ids } = setUp();
    search().flush([aPost(5, { isFavorite: true }), aPost(9), aPost(2)]);
    tell(aPost(2, { isFavorite: true }));
    expect(ids()).toEqual([2, 9, 5]);
    expect(wall().posts.map(({ isFavorite }) => !!isFavorite)).toEqual([true, false, false]);
  });

  it('brings an old post that is featured now, with the number of its comments', () => {
    const { search, tell, requestsTo, ids } = setUp();
    search().flush([aPost(9), aPost(8)]);
    tell(aPost(2, { isFavorite: true, conversationId: 20 }));
    expect(ids()).toEqual([2, 9, 8]);
    expect(requestsTo('Chat/GetDashboardConversations')[0].request.body).toEqual({ conversationIds: [20] });
  });

  it.each([
    ['in its text', { comment: '<p>Be <b>strong</b></p>' }, 'strong', true],
    ['in its author’s name', { personName: 'Tessa Strong' }, 'strong', true],
    ['only in its markup', { comment: '<p><strong>Bus</strong></p>' }, 'strong', false],
  ])('brings a post into a search for a word that is %s: %s', (_, fields, query, isFound) => {
    const { search, tell, ids } = setUp();
    search(query).flush([aPost(1)]);
    tell(aPost(2, fields));
    expect(ids()).toEqual(isFound ? [2, 1] : [1]);
  });

  it('brings everything up to date after it was away, once each and in order', () => {
    const { store, search, ids } = setUp();
    search().flush([aPost(9), aPost(8), aPost(7)]);
    const posts = [
      aPost(8, { comment: 'New' }),
      aPost(7, { isPermanentlyDeleted: true }),
      aPost(10),
      aPost(11, { programId: 2 }),
    ];
    store.dispatch(new HubActions.HubSynchronization({ updateTime: 1, posts }));
    expect(ids()).toEqual([10, 9, 8]);
  });

  it('changes link previews, photos and pictures where they are shown', () => {
    const { store, search, wall } = setUp();
    search().flush([aPost(1, { externalLinks: '[extlink]{"url":"https://a.example"}[/extlink]' })]);
    store.dispatch([
      new HubActions.HubUpdateExternalLinks(1, ''),
      new HubActions.HubUpdatePostComment(1, 'New'),
      new HubActions.HubAddOrUpdateContacts([{ id: 2, photo: 'a.png' } as never]),
    ]);
    expect(wall().posts).toEqual([
      expect.objectContaining({ processedLinks: [], comment: 'New', personPhoto: 'a.png' }),
    ]);
  });
});

describe('a post with a page of its own', () => {
  it('stands beside the list, and follows the same events', () => {
    const { store, search, pages, tell, wall, ids } = setUp();
    search().flush([aPost(9), aPost(8)]);
    store.dispatch(new LoadPost(3));
    const [request] = pages();
    expect(request.request.body.parentCommentIds).toEqual([3]);
    request.flush([aPost(3)]);
    tell(aPost(10));
    tell(aPost(3, { comment: 'New' }));
    expect([wall().singlePost?.comment, ids()]).toEqual(['New', [10, 9, 8]]);
    store.dispatch(new HubActions.HubDeleteDashboardPost(3));
    expect([wall().singlePost, wall().singleStatus]).toEqual([null, 'loaded']);
  });

  it('is missing where the address names no post', () => {
    const { store, pages, wall } = setUp();
    store.dispatch(new LoadPost(Number('abc')));
    expect([wall().singleStatus, pages()]).toEqual(['loaded', []]);
  });
});

describe('deleting the only hit of a search', () => {
  it.each([
    ['before the reply', true],
    ['after it', false],
  ])('asks whether the team has other posts, also when the hub tells of it %s', (_, isTold) => {
    const { store, search, requestsTo, pages, wall, ids } = setUp();
    search('hall').flush([aPost(1)]);
    store.dispatch(new DashboardActions.DeletePost(1));
    if (isTold) store.dispatch(new HubActions.HubDeleteDashboardPost(1));
    requestsTo('DashboardPost/1')[0].flush(null);
    pages()[0].flush([aPost(2)]);
    expect([ids(), wall().currentSearch]).toEqual([[], 'hall']);
    expect(store.selectSnapshot(DashboardSelectors.isTeamWithComments)).toBe(true);
  });
});
