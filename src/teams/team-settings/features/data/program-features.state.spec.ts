import { ProgramFeaturesModel } from './program-features-model';
import { UpdateProgramFeaturesModel } from './program-features.actions';
import { ProgramFeaturesState } from './program-features.state';
import { setUpSignedIn } from '~/testing/signed-in';

const loaded = { id: 1, quizEnabled: true, rosterEnabled: true, rosterLabel: 'Squad', defaultQuizLabel: 'Quizzes' };

function setUp() {
  const session = setUpSignedIn([ProgramFeaturesState]);
  session.hold({ programFeatures: { model: loaded } });
  const edited = { quizEnabled: false, rosterEnabled: true, rosterLabel: 'Squad' };
  session.store.dispatch(new UpdateProgramFeaturesModel(new ProgramFeaturesModel(edited)));
  return session;
}

it('leaves alone the features that somebody else has changed meanwhile', () => {
  const { http, answer, agreeOnTeam } = setUp();
  const latest = { ...loaded, rosterEnabled: false, rosterLabel: 'Players' };
  answer('ProgramFeatures', latest);
  agreeOnTeam();
  expect(http.expectOne('/api/ProgramFeatures').request.body).toEqual({ ...latest, quizEnabled: false });
});

it('sends nothing once another team is open', () => {
  const { http, agreeOnTeam, answer, workIn } = setUp();
  agreeOnTeam();
  workIn(2);
  answer('ProgramFeatures', loaded);
  http.verify();
});
