import { CreateNewTeam } from './team-creation.actions';
import { TeamCreationState } from './team-creation.state';
import { CurrentUserSelectors } from '~/core/session/current-user.selectors';
import { UpdateCanCreateProgramFlag } from '~/core/session/current-user.actions';
import { TeamsState } from '~/core/session/teams.state';
import { setUpSignedIn } from '~/testing/signed-in';

it.each([
  [403, false, 'DENIED'],
  [503, true, 'FAILED'],
  [0, true, 'FAILED'],
])('after status %i the right to create teams is %s', (status, mayCreate, text) => {
  const { store, answer, errorToasts } = setUpSignedIn([TeamCreationState, TeamsState]);
  store.dispatch([new UpdateCanCreateProgramFlag(true), new CreateNewTeam()]);
  answer('Program/Create', null, status);
  expect(store.selectSnapshot(CurrentUserSelectors.canCreateProgram)).toBe(mayCreate);
  expect(store.selectSnapshot(TeamsState.isLoading)).toBe(false);
  expect(errorToasts()).toEqual([`TEAMS_MANAGEMENT.CREATE_TEAM.${text}`]);
});

it('takes a reply without a team for a failure, and lets the person try again', () => {
  const { store, answer, errorToasts } = setUpSignedIn([TeamCreationState, TeamsState]);
  store.dispatch(new CreateNewTeam());
  answer('Program/Create', null, 204);
  expect(store.selectSnapshot(TeamsState.isLoading)).toBe(false);
  expect(errorToasts()).toEqual(['TEAMS_MANAGEMENT.CREATE_TEAM.FAILED']);
});
