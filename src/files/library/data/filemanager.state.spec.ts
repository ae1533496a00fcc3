import {
  DeleteEntries,
  DuplicateEntries,
  FileManagerSuccessResult,
  MoveEntries,
  RenewListing,
} from './file-manager.actions';
import { CreateFolder, LoadFolders, RenameFolder } from './folders.actions';
import { LibraryEntriesSelectors } from './library-entries.selectors';
import {
  LazyLoadingFiles,
  RenameFile,
  SaveRecentFiles,
  UpdateVideoStatus,
  UploadedFile,
} from '~/files/data/files.actions';
import { FileManagerMode, UploadStatus } from '~/files/data/files.enums';
import { HubUpdateLibraryItemsModifiedDate } from '~/hub/hub.actions';
import { file, folder, setUpLibrary } from '~/testing/library';

const mode = FileManagerMode.recent;

function setUp() {
  const library = setUpLibrary();
  const { store, asked, dispatched, open } = library;
  open({ folders: [folder(12, { filesCount: 1 }), folder(13)], files: [file(1), file(2), file(3)] });
  return {
    ...library,
    answer: (...reply: Parameters<typeof library.answer>) => {
      asked(/GetCurrent$/).forEach(request => request.flush({ id: 1, currentProgramId: 1 }));
      // Who creates something first reads what is there.
      asked(/FileList/).forEach(request => request.flush([]));
      library.answer(...reply);
    },
    entry: (id: number) => store.selectSnapshot(LibraryEntriesSelectors.entries).find(entry => entry.id === id),
    topUps: () => asked(/Files$/).map(({ request: { body } }) => [body.skip, body.limit]),
    successes: () =>
      dispatched.filter(action => action instanceof FileManagerSuccessResult).map(({ payload }) => payload),
  };
}

describe('changing the library', () => {
  it.each([
    ['Delete', new DeleteEntries([1, 12]), 'DELETE'],
    ['Move', new MoveEntries({ ids: [1], to: 12 }), 'MOVE'],
    ['Duplicate', new DuplicateEntries([1]), 'DUPLICATE'],
    ['Rename', new RenameFile({ id: 1, name: 'z' }), 'RENAME'],
    ['Rename', new RenameFolder({ id: 12, name: 'z' }), 'RENAME'],
    ['CreateFolder', new CreateFolder({ name: 'z', directoryId: null }), 'CREATE_FOLDER'],
  ])('tells once of a refused %s and leaves the list true', (path, action, key) => {
    const { store, answer, shownIds, errorToasts, successes, http } = setUp();
    store.dispatch(action);
    answer(`LibraryFile/${path}`, null, 403);
    expect([shownIds(), errorToasts(), successes()]).toEqual([[12, 13, 1, 2, 3], [`FM.MESSAGE.${key}_FAILED`], []]);
    http.verify();
  });

  it.each([
    [[1, 2, 13], [12, 3], [[1, 2]]],
    [[13], [12, 1, 2, 3], []],
  ])('hides %j at once, and asks for as many files only after the deletion', (ids, left, asked) => {
    const { store, answer, shownIds, topUps } = setUp();
    store.dispatch(new DeleteEntries(ids));
    expect([shownIds(), topUps()]).toEqual([left, []]);
    answer('LibraryFile/Delete', null);
    expect([shownIds(), topUps()]).toEqual([left, asked]);
  });

  it.each([
    ['Delete', new DeleteEntries([1, 2])],
    ['Move', new MoveEntries({ ids: [1, 2], to: 12 })],
    ['Duplicate', new DuplicateEntries([1, 2])],
    ['Rename', new RenameFile({ id: 1, name: 'z' })],
    ['Rename', new RenameFolder({ id: 13, name: 'z' })],
  ])('lists no longer what a %s has found to be gone', (path, action) => {
    const { store, answer, asked, shownIds, errorToasts } = setUp();
    store.dispatch(action);
    answer(`LibraryFile/${path}`, 'This file or folder no longer exists.', 404);
    expect([shownIds(), errorToasts().length]).toEqual([[12, 13, 1, 2, 3], 1]);
    asked(/Files$/).forEach(request => request.flush([file(2), file(3)]));
    asked(/Folders/).forEach(request => request.flush([folder(12)]));
    expect(shownIds()).toEqual([12, 2, 3]);
  });

  it('is renewed without a word, and keeps what can’t be read again', () => {
    const { store, asked, shownIds } = setUp();
    store.dispatch(new RenewListing()).subscribe({ error: () => undefined });
    const shown = () => [shownIds(), store.selectSnapshot(LibraryEntriesSelectors.status)];
    expect(shown()).toEqual([[12, 13, 1, 2, 3], 'loaded']);
    asked(/Folders/).forEach(request => request.flush([folder(13), folder(14)]));
    asked(/Files$/).forEach(request => request.flush(null, { status: 500, statusText: 'Down' }));
    expect(shown()).toEqual([[13, 14, 1, 2, 3], 'loaded']);
  });

  it('deletes an upload that waits beyond the page', () => {
    const { store, hold, answer, shownIds, topUps } = setUp();
    hold({ filesState: { last: [file(9)] } });
    store.dispatch(new DeleteEntries([9]));
    expect(shownIds()).not.toContain(9);
    answer('LibraryFile/Delete', null);
    expect([store.snapshot().filesState.last, topUps()]).toEqual([[], []]);
  });

  it.each([[{ ids: [1, 13], to: 12 }], [{}]])('moves into a listed folder when the server answers %j', reply => {
    const { store, answer, shownIds, topUps, entry } = setUp();
    store.dispatch(new MoveEntries({ ids: [1, 13], to: 12 }));
    answer('LibraryFile/Move', reply);
    expect([shownIds(), entry(12)?.filesCount, topUps()]).toEqual([[12, 2, 3], 3, [[2, 1]]]);
  });

  it('sorts copies in', () => {
    const { store, answer, shownIds } = setUp();
    store.dispatch(new DuplicateEntries([1, 12]));
    answer('LibraryFile/Duplicate', [file(4, { name: 'file 001 copy' }), folder(14)]);
    expect(shownIds()).toEqual([12, 13, 14, 1, 4, 2, 3]);
  });

  it('skips no file of the next page for a copy that sorts after the loaded ones', () => {
    const { store, hold, answer, shownIds, topUps } = setUp();
    hold({ filesState: { isLastFileLoaded: false } });
    store.dispatch(new DuplicateEntries([1, 3]));
    answer('LibraryFile/Duplicate', [file(9), file(8, { name: 'file 001 copy' })]);
    store.dispatch(new LazyLoadingFiles());
    expect([shownIds(), topUps()]).toEqual([[12, 13, 1, 8, 2, 3, 9], [[4, 50]]]);
  });

  it.each([
    [true, [], false],
    [false, [[2, 1]], true],
  ])('keeps a file listed that is renamed to sort last: all loaded %s', (isLastFileLoaded, topUps, isRetryOffered) => {
    const { store, hold, answer, asked, shownIds } = setUp();
    hold({ filesState: { isLastFileLoaded } });
    store.dispatch(new RenameFile({ id: 1, name: 'z' }));
    answer('LibraryFile/Rename', file(1, { name: 'z' }));
    const requests = asked(/Files$/);
    expect(requests.map(({ request: { body } }) => [body.skip, body.limit])).toEqual(topUps);
    requests.forEach(request => request.flush('', { status: 500, statusText: 'Broken' }));
    expect([shownIds(), store.snapshot().filesState.isNextPageFailed]).toEqual([[12, 13, 2, 3, 1], isRetryOffered]);
  });

  it.each([
    ['Move', new MoveEntries({ ids: [1], to: 13 }), { ids: [1], to: 13 }],
    ['Duplicate', new DuplicateEntries([2]), [file(4)]],
    ['Rename', new RenameFile({ id: 2, name: 'z' }), file(2, { name: 'z' })],
    ['CreateFolder', new CreateFolder({ name: 'z', directoryId: null }), folder(14)],
  ])('reports a %s, but leaves alone the folder that was opened meanwhile', (path, action, reply) => {
    const { store, open, answer, shownIds, successes, topUps } = setUp();
    store.dispatch(action);
    open({ folderId: 12, files: [file(1)] });
    answer(`LibraryFile/${path}`, reply);
    expect([shownIds(), successes().length, topUps()]).toEqual([[1], 1, []]);
  });

  it('lists what arrives in the folder that was opened meanwhile', () => {
    const { store, open, answer, asked, shownIds } = setUp();
    store.dispatch(new MoveEntries({ ids: [1, 13], to: 12 }));
    open({ folderId: 12 });
    store.dispatch(new LoadFolders());
    const [early] = asked(/Folders/);
    answer('LibraryFile/Move', { ids: [1, 13], to: 12 });
    early.flush([]);
    asked(/Files$/)[0].flush([file(1)]);
    asked(/Folders/)[0].flush([folder(13)]);
    expect(shownIds()).toEqual([13, 1]);
  });

  it('follows a video’s status and the hub’s dates', () => {
    const { store, hold, answer, shownIds, entry } = setUp();
    store.dispatch(new UpdateVideoStatus(2));
    answer('LibraryFileEntry/GetVideoStatus/2', { videoStatus: 2, videoSource: 'ready.mp4' });
    hold({ filterState: { gridFileSort: 'updateTime' } });
    store.dispatch(new HubUpdateLibraryItemsModifiedDate([1, 12], 500));
    expect([shownIds(), entry(12)?.updateTime, entry(2)?.videoSource]).toEqual([[12, 13, 2, 3, 1], 500, 'ready.mp4']);
  });

  describe('in the recent view', () => {
    const inside = (id: number, directoryId: number) => file(id, { directoryId, path: `.${directoryId}.` });
    const place = {
      mode,
      folders: [folder(12, { filesCount: 2 }), folder(13)],
      files: [inside(1, 12), inside(2, 12), inside(3, 13)],
    };

    it('deletes what lies in a deleted folder, and counts the others down', () => {
      const { store, open, answer, shownIds, entry } = setUp();
      open(place);
      store.dispatch(new DeleteEntries([13, 1]));
      answer('LibraryFile/Delete', null);
      expect([shownIds(), entry(12)?.filesCount]).toEqual([[12, 2], 1]);
    });

    it('puts first what was moved or opened', () => {
      const { store, open, answer, shownIds, entry } = setUp();
      open(place);
      store.dispatch([new MoveEntries({ ids: [2], to: 13 }), new SaveRecentFiles([3, 13])]);
      answer('LibraryFile/Move', { ids: [2], to: 13 });
      answer('RecentFile/Save', [3, 13]);
      expect(shownIds()).toEqual([13, 12, 3, 2, 1]);
      expect([entry(12)?.filesCount, entry(13)?.filesCount, entry(2)?.directoryId]).toEqual([1, 1, 13]);
    });

    it('holds twelve files, the new ones first', () => {
      const { store, open, answer, shownIds } = setUp();
      open({ mode, files: Array.from({ length: 12 }, (_, index) => file(index + 1)) });
      store.dispatch([new DuplicateEntries([1, 2]), new UploadedFile(23, 'guid')]);
      answer('LibraryFile/Duplicate', [file(21), file(22)]);
      answer('RecentFile/GetRecentFilesByIds', [file(23)]);
      expect(shownIds()).toEqual([23, 21, 22, 1, 2, 3, 4, 5, 6, 7, 8, 9]);
    });

    it('counts a file of an uploaded tree into its folder', () => {
      const { store, open, hold, answer, entry } = setUp();
      open({ mode, folders: [folder(12, { taskUid: 'tree' })] });
      hold({
        uploadState: { fileStatuses: [{ fileGuid: 'guid', folderGuid: 'tree', status: UploadStatus.Complete }] },
      });
      store.dispatch(new UploadedFile(5, 'guid'));
      answer('RecentFile/GetRecentFilesByIds', []);
      expect(entry(12)?.filesCount).toBe(1);
    });
  });
});
