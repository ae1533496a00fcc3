import { FeatureState } from './features.state';
import { SessionSelectors } from './session.selectors';
import { TeamsState } from './teams.state';
import { setUpSessionSlices } from '~/testing/session-slices';

it.each([
  ['nobody is signed in', null, null, {}, false],
  ['nothing of the team is loaded', { currentProgramId: 5 }, null, {}, false],
  ['the features are still those of the former team', { currentProgramId: 5 }, { id: 5 }, { programId: 4 }, false],
  ['the team is still the former one', { currentProgramId: 5 }, { id: 4 }, { programId: 5 }, false],
  ['all three agree', { currentProgramId: 5 }, { id: 5 }, { programId: 5 }, true],
  ['the person has no team', { currentProgramId: null }, null, {}, true],
])('knows whether the team is settled when %s', (_, user, team, feature, expected) => {
  const { store } = setUpSessionSlices([TeamsState, FeatureState]);
  store.reset({
    authState: { currentUserState: { current: user }, currentTeamState: { current: team, members: [] } },
    featureState: { feature },
  });
  expect(store.selectSnapshot(SessionSelectors.isTeamSettled)).toBe(expected);
});
