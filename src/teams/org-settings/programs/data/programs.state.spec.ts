import {
  DeletePrograms,
  GetProgramList,
  LazyLoadPrograms,
  SetSearchPrograms,
  SetSelectedProgramsIds,
} from './programs.actions';
import { ProgramsSelectors } from './programs.selectors';
import { ProgramsState } from './programs.state';
import { setUpSignedIn } from '~/testing/signed-in';

const rows = (...ids: number[]) => ids.map(id => ({ id, name: `Team ${id}`, isActive: true }));

/** Programs 1 to 3 are held; 1 is the system's. */
function setUp() {
  const setup = setUpSignedIn([ProgramsState]);
  const { store, http, hold } = setup;
  hold({ programsState: { programs: rows(1, 2, 3), systemProgramId: 1 } });
  /** Answers the one open search, and gives what it asked for. */
  const answerSearch = (reply: object | null, status = 200) => {
    const search = http.expectOne('/api/ProgramList/Search');
    search.flush(reply, { status, statusText: String(status) });
    return search.request.body;
  };
  const ids = () => store.selectSnapshot(ProgramsSelectors.programs).map(({ id }) => id);
  return { ...setup, answerSearch, ids, state: () => store.snapshot().programsState };
}

it('appends further rows under the same search and keeps the selection; a new search replaces both', () => {
  const { store, answerSearch, ids, state } = setUp();
  store.dispatch(new SetSearchPrograms({ query: 'team', statuses: ['Active'] }));
  answerSearch(rows(2, 3));
  store.dispatch([new SetSelectedProgramsIds([2, 2]), new LazyLoadPrograms()]);
  expect(answerSearch(rows(3, 4))).toEqual({
    query: 'team',
    statuses: ['Active'],
    sort: 'name',
    direction: 'asc',
    skip: 2,
  });
  expect([ids(), state().selectedIds]).toEqual([[2, 3, 4], [2]]);

  store.dispatch(new SetSearchPrograms({ query: '' }));
  expect(answerSearch(rows(5))).toMatchObject({ query: '', statuses: ['Active'], skip: 0 });
  expect([ids(), state().selectedIds]).toEqual([[5], []]);
});

it.each([200, 500])('asks once more for the last search when an overtaken request ends with %i', status => {
  const { store, http, answerSearch, ids, state } = setUp();
  store.dispatch(new SetSearchPrograms({ query: 'a' }));
  store.dispatch([
    new SetSearchPrograms({ query: 'ab' }),
    new SetSearchPrograms({ query: 'abc' }),
    new LazyLoadPrograms(),
  ]);
  answerSearch(rows(7), status);
  expect(state().isLoading).toBe(true);
  store.dispatch(new SetSearchPrograms({ query: 'abc', statuses: [] }));
  expect(answerSearch(rows(8))).toMatchObject({ query: 'abc', skip: 0 });
  http.verify();
  expect([ids(), state().isLoading, state().hasFailed]).toEqual([[8], false, false]);
});

it('does not let a late further portion replace the list', () => {
  const { store, answerSearch, ids } = setUp();
  store.dispatch(new LazyLoadPrograms());
  store.dispatch(new SetSearchPrograms({ direction: 'desc' }));
  answerSearch(rows(4));
  expect(ids()).toEqual([1, 2, 3, 4]);
  answerSearch(rows(4, 3));
  expect(ids()).toEqual([4, 3]);
});

it('adds nothing to the rows of a former search after a failure, and tries the failed one again', () => {
  const { store, http, answerSearch, ids, state } = setUp();
  store.dispatch(new SetSearchPrograms({ query: 'a' }));
  answerSearch(null, 500);
  store.dispatch(new LazyLoadPrograms());
  http.verify();
  expect([ids(), state().hasFailed]).toEqual([[1, 2, 3], true]);
  store.dispatch(new GetProgramList());
  expect(answerSearch(rows(2))).toMatchObject({ query: 'a', skip: 0 });
});

it.each([[[]], [[2, 1]]])('refuses to delete %j', chosen => {
  const { store, http, state } = setUp();
  store.dispatch([new SetSelectedProgramsIds(chosen), new DeletePrograms(chosen)]);
  http.verify();
  expect([store.selectSnapshot(ProgramsSelectors.canDelete), state().isLoading]).toEqual([false, false]);
});

it('does not bring deleted rows back with a list that was asked for before', () => {
  const { store, http, answer, answerSearch, ids } = setUp();
  store.dispatch(new GetProgramList());
  const early = http.expectOne('/api/ProgramList/Search');
  store.dispatch(new DeletePrograms([2]));
  answer('ProgramList/Delete', null);
  answerSearch(rows(1, 3));
  early.flush(rows(1, 2, 3));
  expect(ids()).toEqual([1, 3]);
});

it('reads the list anew when somebody else has deleted a program before', () => {
  const { store, answer, answerSearch, ids } = setUp();
  store.dispatch([new LazyLoadPrograms(), new DeletePrograms([2, 3])]);
  answerSearch(rows(4));
  answer('ProgramList/Delete', null, 404);
  expect(answerSearch(rows(1, 3, 4))).toMatchObject({ skip: 0 });
  expect(ids()).toEqual([1, 3, 4]);
});

it('tells of a failed deletion, keeps rows and selection, and then runs what was searched meanwhile', () => {
  const { store, answer, answerSearch, ids, state, errorToasts } = setUp();
  store.dispatch([new SetSelectedProgramsIds([2]), new DeletePrograms([2]), new SetSearchPrograms({ query: 'a' })]);
  answer('ProgramList/Delete', null, 500);
  expect([ids(), state().selectedIds, errorToasts()]).toEqual([[1, 2, 3], [2], ['PROGRAMS.DELETE_FAILED']]);
  expect(answerSearch([])).toMatchObject({ query: 'a' });
});
