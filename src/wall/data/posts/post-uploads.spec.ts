import {
  AddPostToEdited,
  DashboardPostNotSentFiles,
  DashboardSendFiles,
  KeepUnsavedPost,
  RemovePostFromEdited,
} from '../dashboard.actions';
import { SendStatus } from '~/core/enums/chat';
import { AttachedFile } from '~/core/models/attached-file';
import { aPost, setUpWall } from '~/testing/wall';

const [one, two, other] = ['one', 'two', 'other'].map(
  uuid =>
    new AttachedFile({ uuid, name: `${uuid}.txt`, file: new File(['a'], `${uuid}.txt`), status: SendStatus.NotSent }),
);

const asksBeforeUnload = () => !window.dispatchEvent(new Event('beforeunload', { cancelable: true }));

it('sends the pictures that the saved text names, one after the other, and a failed one with the next save', async () => {
  const { store, loseHub, pages, requestsTo, wall, errorToasts } = setUpWall();
  const save = () => store.dispatch(new DashboardPostNotSentFiles(5, '<img src="blob:a/one"><img src="blob:a/two">'));
  const next = async () => {
    let requests = requestsTo('DashboardPost/Upload/5');
    await vi.waitUntil(() => requests.length || (requests = requestsTo('DashboardPost/Upload/5')).length);
    expect(requests).toHaveLength(1);
    return requests[0];
  };
  store.dispatch([new DashboardSendFiles([one, two, other]), new DashboardSendFiles([one])]);
  save();
  const first = await next();
  save();
  expect(asksBeforeUnload()).toBe(true);
  first.flush(null, { status: 500, statusText: 'No' });
  (await next()).flush(aPost(5));
  expect(wall().files.map(({ uuid, status }) => [uuid, status])).toEqual([
    ['one', SendStatus.Error],
    ['other', SendStatus.NotSent],
  ]);
  expect(errorToasts()).toEqual(['DASHBOARD.PICTURE_NOT_SENT']);

  loseHub();
  save();
  (await next()).flush(aPost(5));
  expect(wall()).toMatchObject({ files: [{ uuid: 'other' }], sendingFilesUuids: [] });
  expect(asksBeforeUnload()).toBe(false);

  // Without the hub nothing else brings the text with the pictures' new addresses.
  expect(pages().map(({ request }) => request.body.parentCommentIds)).toEqual([[5]]);
});

it('lets go of the pictures of a cancelled post, when nobody can want them any more', () => {
  const { store, workIn, create, wall } = setUpWall();
  const held = () => wall().files.map(({ uuid }) => uuid);
  const text = (uuid: string) => `<img src="blob:a/${uuid}">`;
  store.dispatch([
    new AddPostToEdited(0),
    new DashboardSendFiles([one]),
    new KeepUnsavedPost({ postId: 0, comment: text('one') }),
  ]);
  workIn(2);
  store.dispatch([new AddPostToEdited(0), new AddPostToEdited(5), new DashboardSendFiles([two, other])]);
  const request = create(text('two'), 2);
  store.dispatch(new RemovePostFromEdited(0));
  // Post 5 is still open: its Undo may bring one back.
  expect(held()).toEqual(['one', 'two', 'other']);
  store.dispatch(new RemovePostFromEdited(5));
  // The first waits in its own team, and the second post may have been saved.
  expect(held()).toEqual(['one', 'two']);
  request.flush(aPost(7, { programId: 2, comment: text('two') }));
  expect(wall().sendingFilesUuids).toEqual(['two']);
});
