import { MassUploadLayoutState } from './mass-upload-layout.state';
import type { MassUploadRecord } from './mass-upload-person';
import * as MassUploadActions from './mass-upload.actions';
import { MassUploadEntryField as Field, MassUploadStep as Step } from './mass-upload.enums';
import { MassUploadSelectors } from './mass-upload.selectors';
import { MassUploadState } from './mass-upload.state';
import { HubConnectionStatus } from '~/hub/hub-connection-status';
import { HubMassUploadPersonFinished, HubSetStatus } from '~/hub/hub.actions';
import { setUpSignedIn } from '~/testing/signed-in';

const [parse, save, invite] = [
  'MassUpload/Users',
  'MassUploadUsers/InviteMultiUsers',
  'AdminkelPersonProgram/SendInvites',
];
const ending = ['[Mass Upload] Close', '[Users] Load users'];
const success = '[ToastNotification] Show success toastr';
const file = new File([''], 'team.csv');

const keys = [Field.firstName, Field.lastName, Field.dateOfBirth, Field.ignoreColumn];
const sheetOf = (...rows: (string | null)[][]) => ({
  headers: keys.map((key, index) => ({ index, key })),
  entries: rows.map(row => ({
    fields: row.map((entryFieldValue, index) => ({ index, entryField: keys[index], entryFieldValue })),
  })),
});
const titles = ['First', 'Last', 'Born', 'Mail'];

function setUp() {
  const session = setUpSignedIn([MassUploadLayoutState, MassUploadState]);
  const { store, answer, hold } = session;
  return {
    ...session,
    step: () => store.selectSnapshot(MassUploadLayoutState.activeStep),
    persons: () => store.selectSnapshot(MassUploadSelectors.persons),
    read(...rows: (string | null)[][]) {
      store.dispatch(new MassUploadActions.ParseFile(file));
      answer(parse, sheetOf(...rows));
    },
    upload(email: string) {
      hold({ massUploadLayout: { activeStep: Step.uploading } });
      store.dispatch(new MassUploadActions.SavePersons([{ firstName: 'Ada', email } as MassUploadRecord]));
    },
    finish: (...ids: number[]) => store.dispatch(new HubMassUploadPersonFinished({ ids })),
    reconnect: () => store.dispatch(new HubSetStatus(HubConnectionStatus.Connected)),
  };
}

describe('reading a sheet', () => {
  it.each([
    ['a refusal', { message: 'Too old.' }, 400, ['Too old.']],
    ['an ended session', null, 401, ['MASS_UPLOAD.REVIEW.ERROR']],
    ['no content', null, 204, ['MASS_UPLOAD.REVIEW.ERROR']],
    ['no rows', sheetOf(), 200, []],
  ])('goes back to the choice of a file after %s', (_, body, status, toasts) => {
    const { store, answer, step, errorToasts } = setUp();
    store.dispatch(new MassUploadActions.ParseFile(file));
    expect(step()).toBe(Step.parsing);
    answer(parse, body, status);
    expect([step(), errorToasts()]).toEqual([Step.choose, toasts]);
  });

  it.each([200, 500])('drops a reply %i that comes after the wizard was cancelled', status => {
    const { store, answer, step, errorToasts } = setUp();
    store.dispatch(new MassUploadActions.ParseFile(file));
    store.dispatch(new MassUploadActions.Clear());
    answer(parse, sheetOf(titles), status);
    expect([step(), store.selectSnapshot(MassUploadState.entries), errorToasts()]).toEqual([Step.choose, null, []]);
  });

  it('makes people of the rows by the latest match, without the titles', () => {
    const { store, read, persons, errorToasts } = setUp();
    read(titles, ['Ada', 'Berg', '03/07/2009', 'ada@club.example'], ['Ben', null, '', '']);
    store.dispatch(new MassUploadActions.Update({ index: 3, key: Field.ignoreColumn }, Field.email));
    store.dispatch(new MassUploadActions.MapEntriesToPersons());
    const dateOfBirth = new Date(2009, 2, 7).toJSON();
    expect(JSON.parse(JSON.stringify(persons()))).toEqual([
      { index: 1, programId: 1, firstName: 'Ada', lastName: 'Berg', dateOfBirth, email: 'ada@club.example' },
      { index: 2, programId: 1, firstName: 'Ben', lastName: '', dateOfBirth: null, email: '' },
    ]);
    expect(errorToasts()).toEqual([]);
  });

  it('tells once of the dates that it can’t read, and goes on', () => {
    const { store, read, persons, errorToasts } = setUp();
    read(titles, ['Ada', 'Berg', '2009-03-07'], ['Ben', 'Cole', '02/30/2009']);
    store.dispatch(new MassUploadActions.MapEntriesToPersons());
    expect(persons()!.map(({ dateOfBirth }) => dateOfBirth)).toEqual([null, null]);
    expect(errorToasts()).toEqual(['MASS_UPLOAD.MATCH.UNREADABLE_DATES']);
  });

  it('says why a sheet of nothing but titles doesn’t go on', () => {
    const { store, read, persons, errorToasts } = setUp();
    read(titles);
    store.dispatch(new MassUploadActions.MapEntriesToPersons());
    store.dispatch(new MassUploadActions.SetIncludeFirstRow(true));
    expect([persons(), errorToasts()]).toEqual([null, ['MASS_UPLOAD.MATCH.NO_ROWS']]);
  });
});

describe('saving the people', () => {
  it('offers invitations at the hub’s word, even ahead of the reply, and only its first word counts', () => {
    const { store, http, upload, finish, reconnect, answer, step, types } = setUp();
    finish(6);
    upload('ada@club.example');
    finish(7, 8);
    answer(save, null, 204);
    finish(9);
    reconnect();
    expect(step()).toBe(Step.complete);
    expect(types()).not.toContain(ending[0]);
    store.dispatch(new MassUploadActions.SendInvites());
    expect(http.expectOne(`/api/${invite}`).request.body).toEqual([7, 8]);
  });

  it('ends at once when nobody has an email', () => {
    const { http, upload, finish, types } = setUp();
    upload('');
    expect(http.expectOne(`/api/${save}`).request.body).toEqual([{ firstName: 'Ada', email: null }]);
    finish(7);
    expect(types().slice(-3)).toEqual([...ending, success]);
  });

  it('goes back to the review after a refusal, and no longer waits', () => {
    const { upload, answer, finish, step, types, errorToasts } = setUp();
    upload('ada@club.example');
    answer(save, null, 500);
    finish(7);
    expect([step(), errorToasts()]).toEqual([Step.review, ['MASS_UPLOAD.SAVE_FAILED']]);
    expect(types()).not.toContain('[Mass Upload] Clear Persons');
  });

  it('ends when the hub has been away, but not before the server has said yes', () => {
    const { upload, answer, reconnect, types } = setUp();
    upload('ada@club.example');
    reconnect();
    expect(types()).not.toContain(ending[0]);
    answer(save, null, 204);
    expect(types().slice(-2)).toEqual(ending);
  });

  it('says so when the invitations fail, and still loads the users', () => {
    const { store, answer, types, errorToasts } = setUp();
    store.dispatch(new MassUploadActions.SendInvites());
    answer(invite, null, 500);
    expect(errorToasts()).toEqual(['TOASTR_NOTIFICATION.USER_NOT_INVITE']);
    expect(types().slice(-2)).toEqual(ending);
  });
});
