import { CreateJoinCode, GenerateNewJoinCode, LoadJoinCode } from './join-code.actions';
import { JoinCodeState } from './join-code.state';
import { setUpSignedIn } from '~/testing/signed-in';

const first = { id: 7, code: 'AAAA-0001', programId: 1 };

function setUp() {
  const session = setUpSignedIn([JoinCodeState]);
  return { ...session, code: () => session.store.selectSnapshot(JoinCodeState.code)?.code };
}

it('renews only a code that it holds, and keeps it when the server refuses', () => {
  const { store, http, agreeOnTeam, answer, code } = setUp();
  store.dispatch(new LoadJoinCode());
  answer('JoinCode/GetProgramJoinCode', null, 204);
  store.dispatch(new GenerateNewJoinCode());
  http.verify();

  store.dispatch(new CreateJoinCode());
  agreeOnTeam();
  answer('JoinCode/Create', first);
  store.dispatch(new GenerateNewJoinCode());
  agreeOnTeam();
  answer('JoinCode/GenerateNewCode', null, 500);
  expect(code()).toBe(first.code);

  store.dispatch(new GenerateNewJoinCode());
  agreeOnTeam();
  const renewal = http.expectOne('/api/JoinCode/GenerateNewCode');
  expect(renewal.request.body).toEqual(first);
  renewal.flush({ ...first, code: 'BBBB-0002' });
  expect(code()).toBe('BBBB-0002');
});

it.each([
  ['renewed all the same', 'BBBB-0002', 0],
  ['not renewed', first.code, 1],
])('shows the stored code after a lost reply, when it was %s', (_, stored, failures) => {
  const { store, agreeOnTeam, answer, code } = setUp();
  const failed = vi.fn();
  store.dispatch(new LoadJoinCode());
  answer('JoinCode/GetProgramJoinCode', first);
  store.dispatch(new GenerateNewJoinCode()).subscribe({ error: failed });
  agreeOnTeam();
  answer('JoinCode/GenerateNewCode', null, 0);
  answer('JoinCode/GetProgramJoinCode', { ...first, code: stored });
  expect([code(), failed.mock.calls.length]).toEqual([stored, failures]);
});

it('shows no code of the former team in the next one', () => {
  const { store, agreeOnTeam, answer, workIn, code } = setUp();
  store.dispatch(new LoadJoinCode());
  answer('JoinCode/GetProgramJoinCode', first);
  store.dispatch(new GenerateNewJoinCode());
  agreeOnTeam();
  workIn(2);
  answer('JoinCode/GenerateNewCode', first);
  expect(code()).toBeUndefined();
});
