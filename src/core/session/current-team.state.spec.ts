import * as CurrentTeamActions from './current-team.actions';
import { CurrentTeamSelectors } from './current-team.selectors';
import { CurrentTeamState } from './current-team.state';
import * as CurrentUserActions from './current-user.actions';
import { SynchronizationData } from '~/core/models/synchronization-data';
import { Program } from '~/core/models/program';
import * as HubActions from '~/hub/hub.actions';
import { setUpSessionSlices } from '~/testing/session-slices';

const person = (currentProgramId: number) => ({ id: 1, currentProgramId, programIds: [5, 6] });
const lions = { id: 5, name: 'Lions', logo: 'lion.png', isTermsAndConditionsEnabled: true };
const bears = { id: 6, name: 'Bears' };

/** Signed in, in the Lions, with the team and its members loaded. */
function setUp() {
  const session = setUpSessionSlices();
  const { store, answer } = session;
  store.dispatch(new CurrentUserActions.LoadCurrentUser());
  answer('Authorization/GetCurrent', person(5));
  answer('ProgramInfo', lions);
  answer('ProgramUserList', [
    { id: 2, firstName: 'zoe', lastName: 'Ray', roleId: 3 },
    { id: 1, firstName: 'Ann', lastName: 'Lee', roleId: 4 },
  ]);
  return {
    ...session,
    team: () => store.selectSnapshot(CurrentTeamState.team),
    memberNames: () => store.selectSnapshot(CurrentTeamState.members).map(({ name }) => name),
  };
}

function switchToBears({ store, answer }: ReturnType<typeof setUp>) {
  store.dispatch(new CurrentUserActions.SetCurrentTeamForUser(6));
  answer('Authorization/SetProgram/6', person(6));
}

it('loads the team and its members once the person is known', () => {
  const { team, memberNames, types, http } = setUp();
  expect(team()).toMatchObject(lions);
  expect(memberNames()).toEqual(['Ann Lee', 'zoe Ray']);
  expect(types()).toContain('[Current Team] Current team changed');
  http.verify();
});

it('asks for nothing that it holds', () => {
  const { store, http, types } = setUp();
  store.dispatch(new CurrentTeamActions.InitialLoadUserCurrentTeam());
  http.verify();
  store.dispatch(new CurrentTeamActions.LoadUserCurrentTeam());
  http.expectOne('/api/ProgramInfo').flush(lions);
  expect(types().filter(type => type === '[Current Team] Current team changed')).toHaveLength(1);
});

describe('a change of teams', () => {
  it('brings team, members and roles', () => {
    const session = setUp();
    const { answer, team, memberNames } = session;
    switchToBears(session);
    answer('RoleProgramList/GetList', [{ id: 3, name: 'Coach' }]);
    answer('ProgramInfo', bears);
    expect(team()).toMatchObject(bears);
    expect(memberNames()).toEqual([]);
    answer('ProgramUserList', [{ id: 1, firstName: 'Ann', lastName: 'Lee' }]);
    expect(memberNames()).toEqual(['Ann Lee']);
  });

  it('drops what was asked for the former team', () => {
    const session = setUp();
    const { store, http, answer, team } = session;
    store.dispatch(new CurrentTeamActions.LoadUserCurrentTeam());
    const late = http.expectOne('/api/ProgramInfo');
    switchToBears(session);
    late.flush({ ...lions, name: 'Late Lions' });
    expect(team()?.name).toBe('Lions');
    answer('ProgramInfo', bears);
    expect(team()?.name).toBe('Bears');
  });

  it('that lost its way is made up for later', () => {
    const session = setUp();
    const { store, answer, team } = session;
    switchToBears(session);
    answer('ProgramInfo', null, 500);
    expect(team()?.name).toBe('Lions');
    store.dispatch(new CurrentTeamActions.InitialLoadUserCurrentTeam());
    answer('ProgramInfo', bears);
    expect(team()?.name).toBe('Bears');
  });

  it('is also noticed when the server made it', () => {
    const { store, answer, team } = setUp();
    store.dispatch(new HubActions.HubDeleteProgram());
    answer('Authorization/GetCurrent', person(6));
    answer('ProgramInfo', bears);
    expect(team()?.name).toBe('Bears');
  });
});

it.each([
  ['an update', new HubActions.HubAddOrUpdateProgram(new Program({ id: 5, name: 'Old Lions' }))],
  [
    'a synchronization',
    new HubActions.HubSynchronization(
      new SynchronizationData({
        programs: [new Program({ id: 6, name: 'Bears' }), new Program({ id: 5, name: 'Old Lions' })],
      }),
    ),
  ],
])('takes over what %s says about the team', (_, action) => {
  const { store, team } = setUp();
  store.dispatch(action);
  expect(team()).toMatchObject({ name: 'Old Lions', logo: 'lion.png' });
});

it('asks for the terms until they are accepted', () => {
  const { store, answer } = setUp();
  const isNeeded = () => store.selectSnapshot(CurrentTeamSelectors.isTermsAndConditionsNeeded);
  expect(isNeeded()).toBe(true);
  store.dispatch(new CurrentTeamActions.AcceptTermsAndConditionsForTheCurrentTeam());
  answer('Authorization/GetCurrent', person(5));
  answer('ProgramInfo/AcceptTermsAndConditions', null, 204);
  expect(isNeeded()).toBe(false);
});
