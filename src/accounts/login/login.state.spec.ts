import { Navigate } from '@ngxs/router-plugin';
import { LoginState } from './login.state';
import { RedirectAfterSuccessLogin } from '~/accounts/data/login.actions';
import { CurrentUser } from '~/core/models/current-user';
import { AutoRedirectionState } from '~/core/session/auto-redirection.state';
import { SetCurrentTeamForUser } from '~/core/session/current-user.actions';
import { setUpSignedIn } from '~/testing/signed-in';

const inTeam1 = { id: 1, programIds: [1, 2], currentProgramId: 1 };
const withoutTeam = { id: 1, programIds: [], currentProgramId: undefined };

describe('after the sign-in', () => {
  it.each([
    ['somebody without a destination', inTeam1, [null, null], ['manage-teams']],
    ['a place in another team', inTeam1, [2, 'zel/quiz'], ['team 2', 'zel/quiz']],
    ['a place in the current team', inTeam1, [1, 'zel/quiz'], ['zel/quiz']],
    ['a place without a team', inTeam1, [0, 'zel/quiz'], ['zel/quiz']],
    ['a team without a place', inTeam1, [2, null], ['team 2', 'manage-teams']],
    ['a place without a team, for somebody who has none', withoutTeam, [0, 'zel/quiz'], ['manage-teams']],
    ['a place in a team, for somebody who belongs to none', withoutTeam, [2, 'zel/quiz'], ['manage-teams']],
  ])('%s: leads there', (_, person, destination, expected) => {
    const { roads, answer } = signIn(person, destination);
    if (expected[0] === 'team 2') answer('Authorization/SetProgram/2', { ...inTeam1, currentProgramId: 2 });
    expect(roads()).toEqual(expected);
  });

  it('a refused team leaves the person in the current one, and its place is forgotten', () => {
    const { roads, answer, store } = signIn(inTeam1, [2, 'zel/quiz']);
    answer('Authorization/SetProgram/2', { message: 'No longer a member' }, 403);
    expect(roads()).toEqual(['team 2', 'zel']);
    expect(store.selectSnapshot(AutoRedirectionState.destinationRoute)).toBeNull();
  });

  it('a destination that nobody can open yet is kept', () => {
    const { store } = signIn(withoutTeam, [2, 'zel/quiz']);
    expect(store.snapshot().autoRedirection).toMatchObject({ destinationTeamId: 2, destinationRoute: 'zel/quiz' });
  });
});

function signIn(person: Partial<CurrentUser>, [destinationTeamId, destinationRoute]: unknown[]) {
  const session = setUpSignedIn([AutoRedirectionState, LoginState]);
  const { store, dispatched, hold } = session;
  const { authState } = store.snapshot();
  hold({
    authState: { ...authState, currentUserState: { current: new CurrentUser(person) } },
    autoRedirection: { destinationTeamId, destinationRoute },
  });
  store.dispatch(new RedirectAfterSuccessLogin());
  return { ...session, roads: () => dispatched.flatMap(roadOf) };
}

function roadOf(action: object) {
  if (action instanceof Navigate) return [action.path.join('/')];
  return action instanceof SetCurrentTeamForUser ? [`team ${action.payload}`] : [];
}
