import * as AuthActions from './auth.actions';
import { AuthState } from './auth.state';
import { SetCurrentTeamForUser } from './current-user.actions';
import { NamedEntity } from '~/core/models/named-entity';
import { HubCreateOrUpdateRolePrograms, HubDeleteRolePrograms } from '~/hub/hub.actions';
import { setUpSessionSlices } from '~/testing/session-slices';

const role = (id: number, name: string) => new NamedEntity({ id, name });

function setUp() {
  const session = setUpSessionSlices();
  const { store, answer } = session;
  store.dispatch(new AuthActions.LoadProgramRoles());
  answer('RoleProgramList/GetList', [role(1, 'Coach'), role(2, 'Player')]);
  const openTeam = (currentProgramId: number) => {
    store.dispatch(new SetCurrentTeamForUser(currentProgramId));
    answer(`Authorization/SetProgram/${currentProgramId}`, { id: 1, currentProgramId });
  };
  return { ...session, openTeam, names: () => store.selectSnapshot(AuthState.roles).map(({ name }) => name) };
}

it.each([
  ['a new role', new AuthActions.AddedProgramRole(role(3, 'Parent')), ['Coach', 'Player', 'Parent']],
  ['a removed role', new AuthActions.RemoveProgramRole(1), ['Player']],
  ['a new name', new AuthActions.UpdateProgramRoleName(role(1, 'Trainer')), ['Trainer', 'Player']],
  [
    'roles of the hub',
    new HubCreateOrUpdateRolePrograms([role(1, 'Trainer'), role(3, 'Parent')]),
    ['Player', 'Trainer', 'Parent'],
  ],
  ['roles deleted elsewhere', new HubDeleteRolePrograms({ ids: [1, 2] }), []],
])('follows %s', (_, action, expected) => {
  const { store, names } = setUp();
  store.dispatch(action);
  expect(names()).toEqual(expected);
});

it('loads the roles only while it has none', () => {
  const { store, http } = setUp();
  store.dispatch(new AuthActions.LoadProgramRoles());
  http.verify();
});

it('keeps no roles of a team that was left, even when those of the next one are late', () => {
  const { openTeam, answer, names } = setUp();
  openTeam(5);
  answer('RoleProgramList/GetList', [role(1, 'Coach')]);
  openTeam(6);
  answer('RoleProgramList/GetList', null, 500);
  expect(names()).toEqual([]);
});
