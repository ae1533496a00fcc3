import * as DetailsActions from './file-entry-details.actions';
import { LibraryFilesSelectors } from './library-files.selectors';
import { DETAILS_STATE } from './library.token';
import { ProgramInfo } from '~/core/models/program-info';
import { FileActivityType } from '~/files/data/files.enums';
import { file, setUpLibrary } from '~/testing/library';

function setUp() {
  const library = setUpLibrary();
  const { store, open } = library;
  open({ files: [file(1, { personId: 0, personFirstName: 'Ada', personLastName: 'Berg' }), file(2)] });
  const show = (id: number) =>
    store.dispatch([
      new DetailsActions.SetFileEntryDetails(id),
      new DetailsActions.LoadFileSharing(id),
      new DetailsActions.LoadFileEntryActivities(id),
    ]);
  return { ...library, show, details: () => store.selectSnapshot(DETAILS_STATE) };
}

describe('an entry’s details', () => {
  it('never show the people and the history of another entry', () => {
    const { store, hold, show, answer, details } = setUp();
    hold({ authState: { currentTeamState: { current: new ProgramInfo({ id: 1, ownerId: 1 }) } } });
    show(1);
    answer('LibraryFileSharing/1', { id: 1 });
    answer('LibraryFileActivityList/1', [{ personId: 4 }]);
    expect(details()).toMatchObject({
      fileSharing: { id: 1 },
      activities: [{ personId: 4 }],
      fileOwner: { personName: 'Ada Berg', isCurrentUser: true, actionType: FileActivityType.Create },
    });

    show(1);
    store.dispatch(new DetailsActions.SetFileEntryDetails(2));
    answer('LibraryFileSharing/1', { id: 1 });
    answer('LibraryFileActivityList/1', [{ personId: 4 }]);
    expect(details()).toMatchObject({ fileSharing: null, activities: [], fileOwner: null });
  });

  it('do not ask for the sharing without the right', () => {
    const { show, asked } = setUp();
    show(1);
    expect(asked(/Sharing/)).toEqual([]);
  });

  it('know a tag for as long as an entry carries it', () => {
    const { store, answer, asked, details } = setUp();
    const assignments = [1, 2].map(id => ({ id: 70 + id, fileSystemEntryId: id, fileSystemTagId: 5, name: 'cup' }));
    const counts = () =>
      [details(), ...store.selectSnapshot(LibraryFilesSelectors.files)].map(({ tags }) => tags?.length);
    for (const assignment of assignments) {
      store.dispatch(new DetailsActions.CreateTag({ fileSystemEntryId: assignment.fileSystemEntryId, name: 'cup' }));
      answer('LibraryFileAssignedTag', assignment);
    }
    expect(counts()).toEqual([1, 1, 1]);
    store.dispatch(assignments.map(assignment => new DetailsActions.DeleteTag(assignment)));
    asked(/71$/)[0].flush(71);
    expect(counts()).toEqual([1, 0, 1]);
    asked(/72$/)[0].flush(5);
    expect(counts()).toEqual([0, 0, 0]);
  });

  it('are forgotten with the team', () => {
    const { store, show, answer, workIn, details } = setUp();
    show(1);
    store.dispatch([new DetailsActions.OpenDetailsPanel(), new DetailsActions.LoadTags()]);
    answer('LibraryFileTagList', [{ id: 5, name: 'cup' }]);
    workIn(2);
    expect(details()).toMatchObject({ opened: false, entryDetailsId: null, tags: [] });
  });
});
